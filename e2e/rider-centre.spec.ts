import { expect, test } from '@playwright/test'
import { agree, expectPage, loseAnswer, open, tap, top } from './person'
import { act, enterAsRider } from './rider'

const CENTRE = 'navPage/tripPage/mine'
const ORDERS = 'navPage/tripPage/travelOrder'

test('a rider whose money has run out is told in his centre, and led to his frozen battery', async ({ page }) => {
  const { ask } = await enterAsRider(page, 110)
  const [meal] = await ask('/meal/selectMealByShopId', { shopId: 1004, type: 2 })
  await ask('/CreatMealOrder', { mshop: 1004, meal: meal.id, dtype: 2 })
  const [{ id }] = (await ask('/OrderList')).records
  await act(page, id, '绑定设备')
  await open(page, CENTRE)
  await expect(top(page).getByRole('button', { name: /可提现\s*10\s*钱包服务/ })).toBeVisible()
  await tap(page, '我的电池')
  await expectPage(page, 'navPage/tripPage/myBattery')

  // the deposit covers the rent too, for a while
  await act(page, id, '过一天')
  const cost = page.waitForResponse('**/Prepaid')
  await open(page, CENTRE)
  await cost
  await tap(page, '我的电池')
  await expectPage(page, 'navPage/tripPage/myBattery')
  await act(page, id, '过一月')
  await open(page, CENTRE)
  await page.getByRole('alertdialog').filter({ hasText: '余额不足，订单已被冻结' }).getByText('稍后充值').click()
  await tap(page, '我的电池')
  await expectPage(page, 'navPage/tripPage/myPower')
  await page.goBack()
  await tap(page, '订单中心')
  await expectPage(page, ORDERS)
  await top(page).getByText('电池', { exact: true }).click()
  await expect(top(page).getByText('租电池-冻结中')).toBeVisible()
  await act(page, id, '归还设备')
  await top(page).getByText('电动车', { exact: true }).click()
  await top(page).getByText('电池', { exact: true }).click()
  await expect(top(page).getByRole('article')).toContainText(/租电池-已完成.*结算金额：\s*150.4元/)

  // with his login his name and his balance are gone
  await page.evaluate(() => localStorage.setItem('TokenEnded', 'true'))
  await page.goBack()
  await expect(top(page).getByText('未登录')).toBeVisible()
})

test('the newer centre leads to an older order where it can be paid, and tells of an update that it does not trust', async ({
  page,
}) => {
  const { ask } = await enterAsRider(page, 110)
  const [meal] = await ask('/meal/selectMealByShopId', { shopId: 1004, type: 2 })
  await ask('/CreatMealOrder', { mshop: 1004, meal: meal.id, dtype: 2 })
  await open(page, 'trip/pages/travelOrder/travelOrder?current=2')
  await tap(page, '取消订单')
  await expect(page.getByText('下单二十分钟后才可取消订单')).toBeVisible()

  const data = { isDownload: 1, content: '更快', url: 'http://a.cn/new.apk' }
  await page.route('**/checkoutMEMBERVersions*', route => route.fulfill({ json: { success: true, data } }), {
    times: 1,
  })
  await open(page, 'trip/pages/mine/mine')
  await agree(page, '更新内容：更快')
  await expect(page.getByText('安装失败')).toBeVisible()

  const [{ id }] = (await ask('/OrderList')).records
  await act(page, id, '绑定设备')
  await act(page, id, '过一月')
  await page.reload()
  await page.getByRole('alertdialog').filter({ hasText: '余额不足，订单已被冻结' }).getByText('稍后充值').click()
  await tap(page, '我的电池')
  await expectPage(page, 'navPage/tripPage/myPower')
})

test('a rider finds all that he paid in, and takes back an order once its time is over', async ({ page }) => {
  const { ask } = await enterAsRider(page, 50)
  for (let amount = 1; amount <= 11; amount++) await ask('/Recharge', { payment: amount })
  await open(page, ORDERS)
  await expect(top(page).getByText('未支付')).toHaveCount(10)
  await top(page).evaluate(screen => screen.scrollTo(0, screen.scrollHeight))
  await expect(top(page).getByText('未支付')).toHaveCount(11)
  await expect(top(page).getByRole('article').last()).toContainText(/充值金额\s*已支付\s*50元.*支付时间/)

  const [swaps] = await ask('/meal/selectMealByShopId', { shopId: 1001, type: 6 })
  await ask('/CreatMealOrder', { mshop: 1001, meal: swaps.id, dtype: 2 })
  await page.clock.install()
  await top(page).getByText('电池', { exact: true }).click()
  await expect(top(page).getByText('按次计费，29.9元可换电10次')).toBeVisible()
  await tap(page, '取消订单')
  await expect(page.getByText('下单二十分钟后才可取消订单')).toBeVisible()
  await page.clock.fastForward(1201000)
  await loseAnswer(page, '**/DeleteOrder')
  await tap(page, '取消订单')
  await expect(page.getByText('取消订单成功')).toBeVisible()
  await expect(top(page).getByText('暂无订单')).toBeVisible()

  await open(page, 'navPage/tripPage/cardBag')
  await tap(page, '骑行卡')
  await expect(top(page).getByText(/余额\s*50\s*元/)).toBeVisible()
})
