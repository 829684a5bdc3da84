import { expect, type Page, test } from '@playwright/test'
import {
  agree,
  ask,
  enter,
  expectPage,
  go,
  holdCalls,
  loseAnswer,
  loseCall,
  makeAccount,
  refuse,
  scanText,
  tap,
  top,
} from './person'
import { act } from './rider'

const STORE = 'communityPage/mine/store/myStore'

/** Opens the app as the owner of the seed store. */
async function enterAsOwner(page: Page) {
  const phone = '13800000001'
  const { Token, UserSig, IMSig } = await ask(page, 'Login/WechatLogin', { code: 'wechat:陈掌柜' }, '')
  const identity = JSON.stringify({ userId: UserSig, userSig: IMSig, user: '陈掌柜', img: '' })
  await enter(page, { Token, userInfo: identity, userTIMInfo: identity, phone, isDynamic: 1, isCheck: true })
}

/** A new user who has bought two products and a set meal at that store. */
async function customerOf(page: Page) {
  const { Token, phone } = await makeAccount(page)
  const send = (path: string, data = {}) => ask(page, path, data, Token)
  const place = { provinceCode: '440000', cityCode: '440300', areaCode: '440305', address: '科技园8栋' }
  await send('AddressBase/AddDeliveryAddress', { receiver: '王小明', mobilePhone: phone, ...place })
  const [{ DeliveryId: deliveryId }] = await send('AddressBase/GetDeliveryAddressesList')
  const orderOf = (ordersId: string) => send('Orders/GetOrdersInfo', { ordersId })
  async function pay({ OrderId: ordersId }: { OrderId: string }) {
    const { PayOrderID } = await send('Pay/AddPayOutOrder', { ordersId, payType: 1 })
    await page.request.post('/pay/settle', { data: { order: { prepayid: PayOrderID } } })
    return orderOf(ordersId)
  }
  const buy = async (productSpecsId: string) => pay(await send('Orders/AddOrders', { deliveryId, productSpecsId }))
  return {
    send,
    orderOf,
    buy,
    goods: [await buy('p83-1'), await buy('p81-1')],
    meal: await pay(await send('Orders/AddSetMealOrders', { productId: 'k41-1' })),
  }
}

const products = (page: Page) => top(page).getByRole('article')

test('an owner takes a product down, puts it up and deletes it', async ({ page }) => {
  await enterAsOwner(page)
  await go(page, 'pages/pageTab/min')
  await top(page).getByText('我的店铺').click()
  await tap(page, '收款账户设置')
  await tap(page, /^支付宝/)
  const check = page.getByRole('dialog', { name: '安全验证' })
  await page.route('**/BindingAccountVerification', route =>
    route.fulfill({ json: { ErrorCode: 200, Data: null, Msg: '' } }),
  )
  await check.getByRole('textbox').first().fill('123456')
  await check.getByPlaceholder('请输入身份证号').fill('440301198506121233')
  await check.getByText('完成').click()
  await expectPage(page, 'navPage/userInfo/binding')
  await page.goBack()
  await expectPage(page, 'communityPage/mine/store/proceed')
  await page.goBack()
  await tap(page, '店铺管理')
  await expect(products(page)).toHaveCount(10)
  const toEnd = () =>
    expect(async () => {
      await top(page).evaluate(list => list.scrollTo(0, list.scrollHeight))
      await expect(top(page).getByText('没有更多数据了')).toBeInViewport({ timeout: 100 })
    }).toPass()
  await toEnd()
  const sold = async (): Promise<string[]> => {
    const { List } = await ask(page, 'Share/QueryShopProductList', { shopId: 'n41', pageSize: 99 }, '')
    return List.map(({ ProductName }: { ProductName: string }) => ProductName)
  }
  const name = (await sold()).at(-1)!
  const isSold = async () => (await sold()).includes(name)
  const product = products(page).filter({ hasText: name })
  const button = (text: string) => product.getByRole('button', { name: text })

  await button('更多操作').click()
  await expect(button('上架')).toBeDisabled()
  // the owner switches to his orders and back before the response comes
  const release = await holdCalls(page, '**/SaveProduct')
  await button('下架').click()
  await top(page).getByRole('tab', { name: '订单管理' }).click()
  await top(page).getByRole('tab', { name: '商品管理' }).click()
  await toEnd()
  await button('更多操作').click()
  release()
  await expect(button('下架')).toBeDisabled()
  expect(await isSold()).toBe(false)

  await refuse(page, '**/SaveProduct', '该商品正在审核')
  await button('上架').click()
  await expect(page.getByText('该商品正在审核')).toBeVisible()
  await loseAnswer(page, '**/SaveProduct')
  await button('上架').click()
  await page.getByRole('alertdialog').getByRole('button').click()
  await button('上架').click()
  await expect(button('下架')).toBeEnabled()
  expect(await isSold()).toBe(true)

  await button('删除').click()
  await page.getByRole('alertdialog').getByRole('button', { name: '取消' }).click()
  await expect(product).toBeVisible()
  await refuse(page, '**/DeleteProduct', '该商品有未完成的订单')
  await button('删除').click()
  await agree(page, '是否确认删除该商品？')
  await expect(page.getByText('该商品有未完成的订单')).toBeVisible()
  await expect(product).toBeVisible()
  await loseAnswer(page, '**/DeleteProduct')
  await button('删除').click()
  await agree(page, '是否确认删除该商品？')
  await expect(page.getByText('删除成功！')).toBeVisible()
  await expect(product).toHaveCount(0)
  expect(await isSold()).toBe(false)
})

test(
  'what the owner cancels and writes off is so for the customer, whose money comes back',
  { tag: '@long' },
  async ({ page }) => {
    const { send, orderOf, buy, goods, meal } = await customerOf(page)
    const [unwanted, wanted] = goods
    const balance = async () => (await send('User/GetUserInformation')).AccountBalance
    const before = await balance()

    await enterAsOwner(page)
    await go(page, `${STORE}/managePage`)
    await top(page).getByRole('tab', { name: '订单管理' }).click()
    const order = top(page).getByRole('link')
    await tap(page, '全部订单')
    await page.getByRole('menuitem', { name: '待核销' }).click()
    await expect(order.filter({ hasText: meal.OrderCode })).toContainText('待核销')
    await expect(order.filter({ hasText: unwanted.OrderCode })).toHaveCount(0)
    await top(page).getByRole('textbox').fill(unwanted.OrderCode)
    await top(page).getByRole('textbox').press('Enter')
    await expect(order).toHaveText([/待发货.*共1件/s])
    await expect(top(page).getByRole('button', { name: '全部订单' })).toBeVisible()

    await order.click()
    await expectPage(page, `${STORE}/orderPageDetail`)
    await expect(top(page).getByText('支付金额').locator('..')).toContainText(`￥${unwanted.AmountSubTotal}`)
    await refuse(page, '**/OrderCancel', '该订单正在打包')
    await tap(page, '取消订单')
    await agree(page, '您是否确认取消该订单？')
    await expect(page.getByText('该订单正在打包')).toBeVisible()
    await tap(page, '取消订单')
    await loseAnswer(page, '**/OrderCancel')
    const release = await holdCalls(page, '**/OrderCancel')
    await agree(page, '您是否确认取消该订单？')
    // he looks at another order before it is cancelled
    await page.goBack()
    const seeAll = async () => {
      await tap(page, '全部订单')
      await page.getByRole('menuitem', { name: '全部订单' }).click()
    }
    // the typed number stays part of the search
    await seeAll()
    await expect(order).toHaveCount(1)
    await top(page).getByRole('textbox').fill('')
    await seeAll()
    await expect(order).toHaveCount(10)
    await order.filter({ hasText: wanted.OrderCode }).click()
    await expect(top(page).getByRole('button', { name: '取消订单' })).toBeVisible()
    await page.goBack()
    release()
    await expect(page.getByText('订单取消成功！')).toBeVisible()
    await expect(order.filter({ hasText: unwanted.OrderCode })).toContainText('退款中')
    expect(await orderOf(unwanted.OrdersId)).toMatchObject({ OrderStatus: 500, CancelOrderRole: 1 })

    // the parcel is sent while the order is open, and another order comes
    const sent = order.filter({ hasText: wanted.OrderCode })
    await expect(sent).toContainText('待发货')
    await sent.click()
    await expect(top(page).getByRole('button', { name: '取消订单' })).toBeVisible()
    await act(page, wanted.OrderCode, '打包发货')
    const latest = await buy('p83-1')
    const latestRow = order.filter({ hasText: latest.OrderCode })
    await page.goBack()
    await expect(sent).toContainText('已发货')
    // who waits for the result is led back to the list
    await latestRow.click()
    await tap(page, '取消订单')
    await agree(page, '您是否确认取消该订单？')
    await expectPage(page, `${STORE}/managePage`)
    await expect(latestRow).toContainText('退款中')
    await sent.click()
    await tap(page, '查看物流')
    await expect(page.getByRole('dialog', { name: '快递信息' }).getByRole('listitem')).toContainText('已揽收')
    await page.goBack()
    await expect(page.getByRole('dialog')).toBeHidden()

    await go(page, `${STORE}/cancelOrder`)
    const writeOff = async (code: string, answer: string) => {
      await top(page).getByRole('textbox').fill(code)
      await tap(page, '核销')
      await expect(page.getByText(answer, { exact: true })).toBeVisible()
    }
    await writeOff('', '请输入核销码！')
    await writeOff(wanted.OrderCode, '核销失败，请重试！')
    // a command that never arrived has written nothing off
    await loseCall(page, '**/ApplyShop/CloseOrder')
    await writeOff(meal.OrderCode, '没有收到结果，可以再试一次，会先核对上次是否成功')
    await page.getByRole('alertdialog').getByRole('button').click()
    await loseAnswer(page, '**/ApplyShop/CloseOrder')
    await writeOff(meal.OrderCode, '核销成功！')
    await expect(top(page).getByRole('textbox')).toHaveValue(meal.OrderCode)
    expect(await orderOf(meal.OrdersId)).toMatchObject({ ProcessStatus: 40 })
    await writeOff(meal.OrderCode, '该订单已核销')
    await tap(page, '扫一扫核销订单')
    await scanText(page, meal.OrderCode)
    await expect(page.getByText('该订单已核销，请勿重复核销')).toBeVisible()

    const review = { productId: 'k41-1', score: 5, productComment: `做了两支蜡烛，单号${meal.OrderCode}` }
    const { OrdersId: ordersId, ShopId: shopId } = meal
    await send('ProductReviews/AddProductReviews', { ordersId, shopId, userProductReviews: [review] })
    await go(page, `navPage/localityPage/appraise?shopId=${shopId}`)
    await expect(top(page).getByText(review.productComment)).toBeVisible()

    await expect.poll(balance, { timeout: 30000 }).toBe(before + unwanted.AmountSubTotal + latest.AmountSubTotal)
  },
)
