import { expect, test } from '@playwright/test'
import { ask, go, signIn, tap, top } from './person'

test('a set meal is bought with a coupon, once and at its own amount, and used with its code', async ({ page }) => {
  const phone = await signIn(page)
  await go(page, 'navPage/localityPage/shopDetails?shopId=n1')
  const coupon = top(page).getByRole('article').filter({ hasText: '全场通用券' })
  await expect(coupon).toContainText('满100元可减')
  await coupon.getByRole('button', { name: '领取' }).click()
  await expect(page.getByText('领取成功')).toBeVisible()
  await expect(coupon).toContainText('已领取')

  await top(page).getByRole('link').filter({ hasText: '双人鸳鸯火锅套餐' }).click()
  await tap(page, '立即抢购')
  const total = (sum: string) => expect(top(page).getByText(`合计：￥${sum}`, { exact: true })).toBeVisible()
  await total('236')
  await tap(page, '优惠券 ￥20')
  await expect(top(page).getByText('可用优惠券', { exact: true })).toBeVisible()
  await tap(page, '取消使用')
  await tap(page, '返回')
  await total('256')

  // nothing is ordered at a price that isn't on the screen yet, and the typed number stays
  await expect(top(page).getByLabel('手机号')).toHaveValue(phone)
  await top(page).getByLabel('手机号').fill('13900001111')
  await top(page).getByLabel('备注').fill('少辣')
  await tap(page, '增加')
  await tap(page, '提交订单')
  await expect(page.getByText('价格已更新，请确认后提交')).toBeVisible()
  await total('512')
  await tap(page, '优惠券')
  await top(page)
    .getByRole('article')
    .filter({ hasText: '全场通用券' })
    .getByRole('button', { name: '使用', exact: true })
    .click()
  await total('492')
  await expect(top(page).getByLabel('手机号')).toHaveValue('13900001111')

  await tap(page, '提交订单')
  // after a look at the stored-value cards the meal is still to be paid
  await page.getByRole('button', { name: '前往充值' }).click()
  await tap(page, '立即充值')
  await expect(top(page).getByText('￥100.00')).toBeVisible()
  await tap(page, '返回')
  await page.getByRole('button', { name: '放弃付款' }).click()
  await page.getByRole('button', { name: '狠心拒绝' }).click()
  await expect(top(page).getByText('￥492.00')).toBeVisible()
  await tap(page, '确认支付')
  await page.getByRole('button', { name: '确认付款' }).click()

  const order = top(page).getByRole('article')
  await expect(order).toHaveCount(1)
  await expect(order).toContainText('待使用')
  await expect(order).toContainText('实付款：￥492')
  const { List: orders } = await ask(page, 'Orders/GetOrdersList')
  const line = { ProductName: expect.stringContaining('双人鸳鸯火锅套餐'), Quantity: 2 }
  expect(orders).toMatchObject([
    { AmountSubTotal: 492, DiscountedTotal: 20, OrderRemarks: '少辣', OrderProductResultList: [line] },
  ])
  const { List: coupons } = await ask(page, 'UserCoupons/GetUserCoupons')
  expect(coupons.filter(({ ShopId }: { ShopId: string }) => ShopId === 'n1')).toMatchObject([{ CouponsState: 3 }])
  await tap(page, '去使用')
  await expect(page.getByRole('dialog', { name: '核销码' })).toContainText('老街重庆火锅')
  // the shop takes the code before it is closed
  await page.route('**/Orders/GetOrdersInfo', async route => {
    const answer = await (await route.fetch()).json()
    await route.fulfill({ json: { ...answer, Data: { ...answer.Data, ProcessStatus: 40, OrderStatus: 40 } } })
  })
  await page.goBack()
  await expect(order).toContainText('待评价')
})

test('a friend opens the shared page of a shop and is asked to get the app', async ({ page, browser }) => {
  await signIn(page, undefined, '阿丽')
  await go(page, 'navPage/localityPage/shopDetails?shopId=n5')
  for (const [said, kept] of [
    ['收藏成功', [{ ShopId: 'n5' }]],
    ['取消收藏成功', []],
  ] as const) {
    await tap(page, '收藏')
    await expect(page.getByText(said, { exact: true })).toBeVisible()
    expect(await ask(page, 'ApplyShop/GetShopCollection', {})).toMatchObject({ List: kept })
  }
  await tap(page, '分享')
  await page.getByRole('button', { name: '复制' }).click()
  await expect(page.getByText('复制成功')).toBeVisible()
  const link = await page.evaluate(() => navigator.clipboard.readText())

  const friend = await browser.newPage()
  await friend.goto(link)
  await expect(top(friend).getByText('阿丽')).toBeVisible()
  for (const name of ['领取', '查看更多', '打电话']) {
    await top(friend).getByRole('button', { name }).first().click()
    await expect(friend.getByText('是否前往下载朔贝乐APP')).toBeVisible()
    await friend.getByRole('button', { name: '取消' }).click()
  }
  await top(friend).getByRole('link').first().click()
  await friend.getByRole('button', { name: '前往' }).click()
  await expect(friend.getByRole('heading', { name: '下载朔贝乐' })).toBeVisible()
})
