import { expect, type Page, test } from '@playwright/test'
import { ask, loseAnswer, pixel, refuse, signIn, top } from './person'

/** Signs a new user in who has ordered these specs and not paid yet, and opens the order list. */
async function orderAndOpenList(page: Page, ...specs: string[]) {
  const phone = await signIn(page)
  const place = { provinceCode: '440000', cityCode: '440300', areaCode: '440305', address: '科技园8栋' }
  await ask(page, 'AddressBase/AddDeliveryAddress', { receiver: '王小明', mobilePhone: phone, ...place })
  const [{ DeliveryId: deliveryId }] = await ask(page, 'AddressBase/GetDeliveryAddressesList')
  for (const productSpecsId of specs) await ask(page, 'Orders/AddOrders', { deliveryId, productSpecsId, number: 1 })
  await page.evaluate(() => (location.hash = '#/shopPage/orderModule/order'))
}

/** The user's orders as the server has stored them, the newest first. */
const stored = async (page: Page) => (await ask(page, 'Orders/GetOrdersList')).List

const order = (page: Page, name: string) => top(page).getByRole('article').filter({ hasText: name })
const tab = (page: Page, name: string) => top(page).getByRole('tab', { name })
const press = (page: Page, name: string) => top(page).getByRole('button', { name, exact: true }).click()
const agree = (page: Page) => page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()

test('an order is paid, sent, received and reviewed', { tag: '@long' }, async ({ page }) => {
  // the shop packs for half a minute
  test.setTimeout(120000)
  await orderAndOpenList(page, 'p6-1')
  await press(page, '付款')
  await press(page, '确认支付')
  await page.getByRole('button', { name: '确认付款' }).click()
  await expect(order(page, '静音无线鼠标')).toContainText('待发货')
  expect(await stored(page)).toMatchObject([{ ProcessStatus: 20, PaymentMethod: 1, AmountSubTotal: 79.9 }])

  await expect(async () => {
    await tab(page, '待发货').click()
    await tab(page, '待收货').click()
    await expect(order(page, '静音无线鼠标')).toBeVisible({ timeout: 1000 })
  }).toPass({ timeout: 60000 })
  await press(page, '查看物流')
  await expect(top(page).getByRole('listitem').last()).toContainText('已揽收')
  await page.goBack()
  await press(page, '确认收货')
  await agree(page)
  await expect(top(page).getByText('暂无订单~')).toBeVisible()
  expect(await stored(page)).toMatchObject([{ ProcessStatus: 40 }])

  await tab(page, '待评价').click()
  await press(page, '评价')
  await press(page, '发布评论')
  await expect(page.getByText('说点什么吧~~')).toBeVisible()
  await top(page).getByPlaceholder('说说商品特色').fill('很安静，手感也好')
  await top(page).getByRole('radio').nth(3).click()
  await top(page).getByText('匿名评价').click()
  const chooser = page.waitForEvent('filechooser')
  await press(page, '添加图片')
  await (await chooser).setFiles(Array(4).fill({ name: 'mouse.png', mimeType: 'image/png', buffer: pixel }))
  await expect(page.getByText('最多3张图片，1张没有加上')).toBeVisible()
  await expect(top(page).getByAltText('已选图片')).toHaveCount(3)

  // without all of them the review isn't sent
  await page.route('**/files/', route => route.fulfill({ status: 403 }), { times: 1 })
  await press(page, '发布评论')
  await expect(page.getByText('上传失败')).toBeVisible()
  await press(page, '发布评论')
  await expect(page.getByText('评价成功')).toBeVisible()
  await expect(top(page).getByText('暂无订单~')).toBeVisible()

  expect(await stored(page)).toMatchObject([{ ProcessStatus: 50 }])
  const { List: reviews } = await ask(page, 'ProductReviews/GetProductReviewsList', { productId: 'p6' })
  const review = { Score: 4, IsAnonymous: true, ImagePath: Array(3).fill(expect.any(String)) }
  expect(reviews).toContainEqual(expect.objectContaining({ ProductComment: '很安静，手感也好', ...review }))

  await page.evaluate(() => (location.hash = '#/navPage/livePage/appraise?productId=p6'))
  await expect(top(page).getByText('很安静，手感也好').first()).toBeVisible()
})

test('a cancelled order shows so in the list below and can be deleted there', async ({ page }) => {
  await orderAndOpenList(page, 'p6-2', 'p7-1')
  await order(page, '静音无线鼠标').getByText('下单时间').click()
  await press(page, '取消订单')
  await press(page, '确定取消')
  await expect(page.getByText('请输入取消原因', { exact: true })).toBeVisible()
  await top(page).getByPlaceholder('请输入取消订单原因').fill('拍错了')
  // after a refusal the reason is still there
  await refuse(page, '**/Orders/CancelOrder', '系统繁忙')
  await press(page, '确定取消')
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await press(page, '确定取消')
  await expect(top(page).getByText('已取消')).toBeVisible()
  const [other, cancelled] = await stored(page)
  expect([other.ProcessStatus, cancelled.ProcessStatus, cancelled.CancelReason]).toEqual([10, 500, '拍错了'])

  await page.goBack()
  await expect(order(page, '静音无线鼠标')).toContainText('已取消')
  await expect(order(page, '智能手表')).toContainText('待付款')
  await loseAnswer(page, '**/Orders/UserDeleteOrder')
  await press(page, '删除订单')
  await agree(page)
  // the list shows it, although nobody else could say so
  await expect(page.getByText('网络错误，请重试')).toBeVisible()
  await agree(page)
  await expect(order(page, '静音无线鼠标')).toHaveCount(0)
  expect(await stored(page)).toMatchObject([{ OrdersId: other.OrdersId }])

  // an order that he looks up in another list is in this one as well
  const [{ DeliveryId: deliveryId }] = await ask(page, 'AddressBase/GetDeliveryAddressesList')
  await ask(page, 'Orders/AddOrders', { deliveryId, productSpecsId: 'p6-1', number: 1 })
  await page.evaluate(() => (location.hash = '#/shopPage/orderModule/order?isLook=1'))
  await expect(order(page, '静音无线鼠标')).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL(/order$/)
  await expect(order(page, '静音无线鼠标')).toBeVisible()

  await page.goBack()
  await expect(page).toHaveURL(/pages\/pageTab\/min$/)
})
