import { expect, type Page, test } from '@playwright/test'
import { addAddress, agree, ask, go, loseAnswer, loseCall, open, readCode, signIn, tap, top } from './person'

const goodsPage = 'pages/goodsDetail/goodsDetail'
const specs = (page: Page) => page.getByRole('dialog', { name: '选择规格' })

test('a shopper picks a spec, fills the cart and goes on to the order', async ({ page }) => {
  await signIn(page)
  await go(page, `${goodsPage}?productId=p3`)
  await top(page).getByRole('button', { name: '加入购物车' }).click()
  await specs(page).getByRole('button', { name: '红轴' }).click()
  // the button looks disabled, and still tells why
  await specs(page).getByRole('button', { name: '加入购物车' }).click({ force: true })
  await expect(page.getByText('库存不足')).toBeVisible()

  await specs(page).getByRole('button', { name: '茶轴' }).click()
  await specs(page).getByLabel('数量').fill('99')
  await specs(page).getByRole('button', { name: '加入购物车' }).click()
  await expect(page.getByText('库存不足')).toBeVisible()
  await specs(page).getByLabel('数量').fill('1')
  await specs(page).locator('.van-stepper__plus').click()
  // when the app returns to the foreground the page reloads, and the choice stays
  const loaded = page.waitForResponse('**/Product/QueryProductInfo')
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await loaded
  await specs(page).getByRole('button', { name: '加入购物车' }).click()
  await expect(page.getByText('加入购物车成功')).toBeVisible()

  await addAddress(page, '李雷')
  await top(page).getByRole('button', { name: '立即购买' }).click()
  await expect(specs(page).getByRole('button', { name: '茶轴' })).toHaveAttribute('aria-pressed', 'true')
  await specs(page).getByRole('button', { name: '立即购买' }).click()
  await expect(page).toHaveURL(/affirmOrder\?productId=p3&productSpecsId=p3-3&shopId=s1&number=2$/)
  await tap(page, '提交订单')
  await expect(page.getByRole('button', { name: '狠心拒绝' })).toBeVisible()
  const { List: orders } = await ask(page, 'Orders/GetOrdersList', { orderStatus: 0 })
  expect(orders).toMatchObject([{ OrderProductResultList: [{ ProductSpecsId: 'p3-3', Quantity: 2 }] }])

  const stored = async () => {
    const { ProductCartResult: shops } = (await ask(page, 'CartProduct/GetCartProductList')).ProductList
    return shops.flatMap(({ ProductCartList: rows }: { ProductCartList: Record<string, unknown>[] }) =>
      rows.map(row => `${row.ProductSpecsId} x${row.Quantity}`),
    )
  }
  expect(await stored()).toEqual(['p3-3 x2'])
  // the mouse has to stay when the keyboard is deleted
  await ask(page, 'CartProduct/AddCartProduct', { productSpecsId: 'p6-1' })
  await go(page, 'pages/car/car')
  const keyboard = top(page).getByRole('listitem', { name: '机械键盘' })
  await expect(keyboard.getByRole('button', { name: '修改数量' })).toHaveText('x2')
  await keyboard.getByRole('button', { name: '规格：茶轴' }).click()
  await specs(page).getByRole('button', { name: '青轴' }).click()
  await specs(page).getByRole('button', { name: '确 定' }).click()
  await expect(keyboard.getByText('规格：青轴')).toBeVisible()
  expect(await stored()).toEqual(['p6-1 x1', 'p3-1 x2'])
  await tap(page, '管理')
  await keyboard.getByRole('checkbox').click()
  await tap(page, '删除')
  await agree(page, '你确定要删除吗')
  await expect(keyboard).toHaveCount(0)
  expect(await stored()).toEqual(['p6-1 x1'])

  // a voucher pays for the goods of a gift bag
  const level = { partnerTaskID: 'partner-1', partnerJoiningArea: '440305' }
  const { PayOrderID: orderID } = await ask(page, 'PayPartner/CreatePayOrder', { payType: 1, ...level })
  await page.request.post('/pay/settle', { data: { order: { prepayid: orderID } } })
  const { RARId } = await ask(page, 'PayPartnerRecord/CollectGiftBag', { orderID })
  await go(page, `communityPage/mine/giftBag/giftBag?RARId=${RARId}`)
  await top(page).getByRole('button', { name: '立即兑换' }).first().click()
  await tap(page, '立即兑换')
  await specs(page).getByRole('button', { name: '立即兑换' }).click()
  await tap(page, '提交订单')
  await expect(page.getByText('兑换成功')).toBeVisible()
  const [exchanged] = (await ask(page, 'Orders/GetOrdersList', { orderStatus: 0 })).List
  expect(exchanged).toMatchObject({ AmountSubTotal: 0, RecommenderProductOrder: true })
})

test('a friend opens a shared link without an account', async ({ page, browser }) => {
  await signIn(page, undefined, '阿丽')
  await go(page, `${goodsPage}?productId=p2`)
  await top(page).getByRole('button', { name: '分享' }).click()
  await page.getByRole('button', { name: '复制' }).click()
  await expect(page.getByText('复制成功')).toBeVisible()
  const link = await page.evaluate(() => navigator.clipboard.readText())

  const friend = await browser.newPage()
  const failed: string[] = []
  friend.on('response', async answer => {
    if (answer.url().includes('/api/') && (await answer.json()).ErrorCode !== 200) failed.push(answer.url())
  })
  await friend.goto(link)
  await expect(top(friend).getByText('阿丽')).toBeVisible()
  await top(friend).getByRole('button', { name: '立即购买' }).click()
  await specs(friend).getByRole('button', { name: '立即购买' }).click()
  await expect(friend.getByText('是否前往下载朔贝乐APP')).toBeVisible()
  await friend.getByRole('button', { name: '取消' }).click()
  await specs(friend).locator('.van-popup__close-icon').click()
  await top(friend).getByRole('button', { name: '收藏' }).click()
  await friend.getByRole('button', { name: '前往' }).click()
  await expect(friend.getByRole('heading', { name: '下载朔贝乐' })).toBeVisible()
  expect(failed).toEqual([])
})

test('a visitor signs in on the page and keeps a favourite', async ({ page }) => {
  const phone = await signIn(page)
  await page.evaluate(() => localStorage.removeItem('Token'))
  await open(page, `${goodsPage}?productId=p4`)
  await page.reload()
  await top(page).getByRole('button', { name: '收藏' }).click()
  const login = page.getByRole('dialog', { name: '登录' })
  await login.getByLabel('手机号').fill(phone)
  await login.getByRole('button', { name: '获取验证码' }).click()
  await login.getByLabel('验证码').fill(await readCode(page))
  await login.getByRole('button', { name: '登 录' }).click()
  await expect(login).toBeHidden()

  const favourite = top(page).getByRole('button', { name: '收藏' })
  await loseAnswer(page, '**/AddProductCollection')
  await favourite.click()
  await agree(page, '网络错误')
  await favourite.click()
  await expect(page.getByText('收藏成功')).toBeVisible()
  await page.reload()
  await expect(favourite).toHaveAttribute('aria-pressed', 'true')
  await favourite.click()
  await expect(page.getByText('取消收藏成功')).toBeVisible()
  expect(await ask(page, 'Product/QueryProductInfo', { productId: 'p4' })).toMatchObject({ IsCollection: false })
})

test('a flash sale begins and ends while its page is open', async ({ page }) => {
  const StartTime = new Date(Date.now() + 8 * 3600000 + 4000).toISOString().slice(11, 19)
  let sale: object = { ActiveProductType: 1, PromotionStatus: 0, StartTime }
  await page.route('**/Share/ShareProduct', async route => {
    const answer = await (await route.fetch()).json()
    await route.fulfill({ json: { ...answer, Data: { ...answer.Data, ...sale } } })
  })
  await open(page, `${goodsPage}?productId=p1`)
  await expect(top(page).getByText(`今日${StartTime.slice(0, 5)}开抢`)).toBeVisible()
  sale = { ActiveProductType: 1, PromotionStatus: 1, EndTime: '00:00:02' }
  await expect(top(page).getByText('限时抢购', { exact: true })).toBeVisible()
  sale = { ActiveProductType: 0, PromotionStatus: 0, EndTime: '' }
  await expect(page.getByText('很抱歉，活动结束啦~')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(top(page).getByText('会员下单优惠')).toBeVisible()
})

test('goods and a shop can be reloaded after a lost response', async ({ page }) => {
  for (const [path, shown] of [
    [`${goodsPage}?productId=p1`, '头戴式无线降噪耳机 40小时续航'],
    ['communityPage/mine/minedata/storegoods/storegoods?storeid=s1', '朔贝数码旗舰店'],
  ]) {
    await loseCall(page, '**/Share/Share*')
    await open(page, path)
    await top(page).getByRole('button', { name: '重新加载' }).click()
    await expect(top(page).getByRole('heading', { name: shown, level: 1 })).toBeVisible()
  }
})
