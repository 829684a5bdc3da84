import { expect, test, type Page } from '@playwright/test'
import { signIn, top } from './person'

const PASSWORD = '123456'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const choose = (page: Page, method: RegExp) => top(page).getByRole('radio', { name: method }).click()

async function call(page: Page, path: string, data: object = {}) {
  const Token = await page.evaluate(() => JSON.parse(localStorage.getItem('Token')!))
  const { ErrorCode, Data, Msg } = await (await page.request.post(`/api/${path}`, { headers: { Token }, data })).json()
  expect(ErrorCode, Msg).toBe(200)
  return Data
}

/** Signs somebody in who has an unpaid order of ￥79.9, and opens its payment. */
async function openPayment(page: Page) {
  const mobilePhone = await signIn(page)
  const place = { provinceCode: '440000', cityCode: '440300', areaCode: '440305', address: '科技园1号' }
  await call(page, 'AddressBase/AddDeliveryAddress', { receiver: '小明', mobilePhone, ...place })
  const [{ DeliveryId }] = await call(page, 'AddressBase/GetDeliveryAddressesList')
  await call(page, 'Orders/AddOrders', { deliveryId: DeliveryId, productSpecsId: 'p6-1', number: 1 })
  await page.evaluate(() => (location.hash = '#/shopPage/orderModule/order'))
  await button(page, '付款').click()
  await expect(top(page).getByText('￥79.90')).toBeVisible()
}

/** The order list is on top, and the one order in it is paid. */
async function expectPaid(page: Page) {
  await expect(page).toHaveURL(/shopPage\/orderModule\/order$/)
  await expect(top(page).getByText('待发货').last()).toBeVisible()
  await expect(button(page, '付款')).toHaveCount(0)
}

test('a payment whose answers get lost still ends on the paid order', async ({ page }) => {
  await openPayment(page)
  let asked = 0
  await page.route(/PayOrderQuery/, route => (++asked < 3 ? route.abort() : route.continue()))
  await choose(page, /微信支付/)
  await button(page, '确认支付').click()
  await button(page, '确认付款').click()
  await expect(page.getByText('支付中...')).toBeVisible()
  await expectPaid(page)
})

test('a cancelled payment can be followed by another, which the web leads back from', async ({ page }) => {
  await openPayment(page)
  await choose(page, /^支付宝$/)
  await button(page, '确认支付').click()
  await button(page, '取消').click()
  await expect(page.getByText('支付失败')).toBeVisible()

  await page.goBack()
  await expect(page.getByText('您确定要放弃付款吗？')).toBeVisible()
  await button(page, '我再想想').click()
  await choose(page, /支付宝网页支付/)
  await button(page, '确认支付').click()
  await page.frameLocator('iframe').getByRole('button', { name: '确认付款' }).click()
  await expectPaid(page)
})

test('the balance pays after the password, and once when the answer gets lost', async ({ page }) => {
  await openPayment(page)
  const card = { payType: 1, rechargeableCardID: 'r2' }
  const { WxPayParam } = await call(page, 'PayRechargeableCard/CreateRechargeableCardPayOrder', card)
  await page.request.post('/pay/settle', { data: { order: WxPayParam } })

  await choose(page, /余额支付/)
  await button(page, '确认支付').click()
  await button(page, '确定').click()
  await top(page).getByPlaceholder('请输入6位数字密码').fill(PASSWORD)
  await top(page).getByPlaceholder('请确认密码').fill(PASSWORD)
  await button(page, '确定').click()
  await page.getByText('密码设置成功').locator('..').getByRole('button').click()
  await expect(top(page).getByText('(剩余￥200)')).toBeVisible()

  const type = async (digits: string) => {
    await button(page, '确认支付').click()
    for (const digit of digits) await button(page, digit).click()
  }
  await type('654321')
  await expect(page.getByText('支付密码错误，还可以输入4次')).toBeVisible()
  await page.route(/AddPayOutOrder/, async route => {
    await route.fetch()
    await route.abort()
  })
  await type(PASSWORD)
  await expectPaid(page)
  expect((await call(page, 'User/GetUserInformation')).AccountBalance).toBe(120.1)
})
