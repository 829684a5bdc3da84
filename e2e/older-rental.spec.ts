import { expect, test } from '@playwright/test'
import { agree, expectPage, go, loseAnswer, open, scanText, tap, top } from './person'
import { act, enterAsRider } from './rider'

test('a rider goes from a scanned code to a battery, swaps it and brings it back', async ({ page }) => {
  const { ask, joinGroup } = await enterAsRider(page, 0)
  async function expectMoney(wallet: number, deposit: number) {
    expect(await ask('/MemberUser/getUserById')).toMatchObject({ wallet, deposit })
  }
  const openHome = async () => {
    await open(page, 'navPage/tripPage/index')
    await expectPage(page, 'navPage/tripPage/index')
  }
  await openHome()
  await tap(page, '扫一扫')
  await scanText(page, 'https://a.cn/r?userId=7&shopId=1005')
  await expectPage(page, 'navPage/tripPage/shop')
  await top(page).getByRole('tab', { name: '骑行卡（电池）' }).click()
  await top(page).getByRole('radio', { name: '骑行卡（电池）日卡' }).click()
  await tap(page, '充值')
  await agree(page, '您选择了：骑行卡（电池）日卡')
  await loseAnswer(page, '**/pay/settle')
  await page.getByRole('button', { name: '确认付款' }).click()
  await agree(page, '请确认微信支付是否已完成')
  await expectPage(page, 'navPage/tripPage/rentBattery')
  await expect(top(page).getByText('钱包余额').locator('..')).toHaveText('钱包余额109.9')

  // what he can't pay he can't order
  await top(page).getByRole('tab', { name: '骑行卡（电池 + 车）' }).click()
  await tap(page, '同意规则并租电池')
  await page.getByRole('alertdialog').filter({ hasText: '账户余额不足' }).getByText('稍后充值').click()
  await top(page).getByRole('tab', { name: '骑行卡（电池）' }).click()
  await tap(page, '同意规则并租电池')
  await agree(page, '确定下单')
  await expect(top(page).getByText('待绑电池')).toBeVisible()
  await tap(page, '取消订单')
  await expect(page.getByText('下单二十分钟后才可取消订单')).toBeVisible()
  await expectMoney(109.9, 0)
  const [, order] = /：(\d+)/.exec((await top(page).getByText('订单编号').textContent())!)!
  await act(page, order, '绑定设备')
  await expectMoney(9.9, 100)

  // the app still knows his shop when it starts again
  await page.reload()
  await openHome()
  await tap(page, '租电池')
  await agree(page, '当前有正在租赁的设备')
  await agree(page, '没有关联车辆')
  await expectPage(page, 'navPage/tripPage/addCar')
  await joinGroup()
  const renewal = page.waitForRequest('**/AuthorizationLogin')
  await page.goBack()
  await renewal
  await tap(page, '扫码换电池')
  await agree(page, '请扫描新电池二维码')
  await scanText(page, 'https://a.cn/r?bms=BT48000405')
  await loseAnswer(page, '**/RelationBattery')
  await page.getByRole('dialog').getByRole('button', { name: '更 换' }).click()
  await expect(top(page).getByText('BT48000405')).toBeVisible()

  async function bringTo(shop: number) {
    await tap(page, '退还电池')
    await agree(page, '确认要结束订单')
    await agree(page, '请扫描归还电池的店铺二维码')
    await scanText(page, `https://a.cn/r?shopId=${shop}`)
  }
  await bringTo(1001)
  await agree(page, '请到下单店铺："朔贝出行华强北店"')
  await loseAnswer(page, '**/UserSettement')
  await bringTo(1005)
  await expectPage(page, 'navPage/tripPage/mine')
  // an hour of the package
  await expectMoney(108.4, 0)
})

test('a second order is refused with the reason, and leaves the first one alone, however long that waits', async ({
  page,
}) => {
  const { ask } = await enterAsRider(page)
  const [meal] = await ask('/meal/selectMealByShopId', { shopId: 1005, type: 2 })
  const fields = { mshop: 1005, meal: meal.id, paymeal: meal.month, dtype: 2, btype: 0, serviceTime: 720 }
  const { id } = await ask('/MealOrderController/CreatMealOrder', fields)
  await act(page, id, '过一天')
  await open(page, 'navPage/tripPage/index')
  await expectPage(page, 'navPage/tripPage/index')
  await tap(page, '扫一扫')
  await scanText(page, 'https://a.cn/r?shopId=1005')
  await expectPage(page, 'navPage/tripPage/shop')
  async function expectRefused() {
    await open(page, 'navPage/tripPage/rentBattery')
    await tap(page, '同意规则并租电池')
    await agree(page, '确定下单')
    await expect(page.getByText('您有未完成的租赁订单')).toBeVisible()
  }
  await expectRefused()
  expect((await ask('/MealOrderController/OrderList')).records).toMatchObject([{ id }])

  // the battery that he has isn't taken for the new one
  await ask('/DeleteOrder', { orderId: id })
  await ask('/CreatMealOrder', { mshop: 1005, meal: meal.id, dtype: 2 })
  await act(page, (await ask('/OrderList')).records[0].id, '绑定设备')
  await page.reload()
  await expectRefused()
})

test('an order stays while the rider waits on its page, and leads to his battery once the shop has bound it', async ({
  page,
}) => {
  const { ask } = await enterAsRider(page)
  const [meal] = await ask('/meal/selectMealByShopId', { shopId: 1003, type: 2 })
  await ask('/CreatMealOrder', { mshop: 1003, meal: meal.id, dtype: 2 })
  const [{ id }] = (await ask('/OrderList')).records
  await page.clock.install()
  await open(page, `navPage/tripPage/index?q=${encodeURIComponent('https://a.cn/r?shopId=1003')}`)
  await expectPage(page, 'navPage/tripPage/shop')
  await page.goBack()
  await tap(page, '租电池')
  await expect(top(page).getByText(id)).toBeVisible()

  await act(page, id, '过一天')
  const loaded = page.waitForResponse('**/meal/selectMealById')
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await loaded
  await act(page, id, '绑定设备')
  // he can give back a battery that tells nothing of itself
  await page.route('**/selectByBatteryId*', route => route.fulfill({ json: { success: false, msg: '未找到该电池' } }))
  await page.clock.fastForward(61000)
  await expectPage(page, 'navPage/tripPage/myBattery')
  await agree(page, '没有关联车辆')
  const loadedAgain = page.waitForResponse('**/OrderList')
  await page.goBack()
  await loadedAgain

  // the shop takes it back while he looks on, which he is told before the page closes
  await act(page, id, '归还设备')
  await tap(page, '退还电池')
  await agree(page, '确认要结束订单')
  await agree(page, '请扫描归还电池的店铺二维码')
  await scanText(page, 'https://a.cn/r?shopId=1003')
  await expectPage(page, 'navPage/tripPage/index')
})

test('the page of an order goes along when the rider changes his shop', async ({ page }) => {
  const bindShop = (id: number) => `navPage/tripPage/index?q=${encodeURIComponent(`https://a.cn/r?shopId=${id}`)}`
  // a visitor sees the cards of a shop, which is his own once he signs in; a list that is refused can be loaded again
  const refused = { json: { success: false, msg: '套餐查询繁忙' } }
  await page.route('**/selectMealByShopId', route => route.fulfill(refused), { times: 1 })
  await open(page, bindShop(1005))
  await expectPage(page, 'navPage/tripPage/shop')
  await expect(top(page).getByText('套餐查询繁忙')).toBeVisible()
  await tap(page, '重新加载')
  await top(page).getByRole('radio', { name: '骑行卡（青云驹）日卡' }).click()
  await tap(page, '充值')
  await agree(page, '登录即可使用')
  await expectPage(page, 'pages/login/login')
  const { ask } = await enterAsRider(page)
  await go(page, 'navPage/tripPage/rentBattery')
  await expect(top(page).getByText('按小时计费')).toBeVisible()
  await go(page, bindShop(1001))
  await agree(page, '此链接将更换您绑定的店铺')
  await expectPage(page, 'navPage/tripPage/shop')
  await page.goBack()
  await expectPage(page, 'navPage/tripPage/index')
  const found = page.waitForResponse('**/meal/selectMealByShopId')
  await page.goBack()
  await found
  await tap(page, '同意规则并租电池')
  await agree(page, '确定下单')
  await expect(top(page).getByText('待绑电池')).toBeVisible()

  // only he knows whether the shop has left his order waiting too long
  const [{ id }] = (await ask('/OrderList')).records
  await act(page, id, '过一天')
  await page.reload()
  const question = page.getByRole('alertdialog').filter({ hasText: '店铺二十分钟内没有绑定设备' })
  await question.getByText('继续等待').click()
  await expect(top(page).getByText('待绑电池')).toBeVisible()
  await page.reload()
  await question.getByRole('button', { name: '取消订单' }).click()
  await expect(page.getByText('订单已取消')).toBeVisible()
  await expect(top(page).getByRole('button', { name: '同意规则并租电池' })).toBeVisible()
  expect((await ask('/OrderList')).records).toEqual([])
})
