import { expect, type Page, test } from '@playwright/test'
import { agree, ask, expectPage, open, signIn, tap, top } from './person'

/** Chooses two cities and a day some days ahead, and looks for flights. */
async function search(page: Page, from: string, to: string) {
  await open(page, 'navPage/ticket/index')
  await tap(page, '查询')
  await expect(top(page).getByRole('status')).toHaveText('请选择出发城市')
  for (const [button, city] of [
    ['出行', from],
    ['到达', to],
  ]) {
    await tap(page, button)
    await expectPage(page, 'navPage/ticket/city')
    await top(page).getByRole('button', { name: city, exact: true }).first().click()
    await expectPage(page, 'navPage/ticket/index')
  }
  await expect(top(page).getByRole('status')).toHaveText('')
  await tap(page, '时间/日期')
  const days = top(page).locator('.van-calendar__day:not(.van-calendar__day--disabled)')
  // every run books on a day of its own, since the seats of a flight get dearer and a passenger has only one
  const { repeatEachIndex, retry } = test.info()
  await days
    .filter({ hasText: /\d/ })
    .nth(9 + 2 * repeatEachIndex + retry)
    .click()
  await tap(page, '查询')
  await expect(top(page).getByRole('heading', { name: `${from}-${to}` })).toBeVisible()
}

async function fillIn(page: Page, place: number, name: string, id: string) {
  await tap(page, /^添加联系人/)
  const passenger = top(page).getByRole('listitem').nth(place)
  await passenger.getByPlaceholder('请输入姓名').fill(name)
  await passenger.getByPlaceholder('请输入证件号').fill(id)
  await passenger.getByPlaceholder('请输入手机号').fill('13800138000')
}

test('two people book seats, pay them once, and give them back', { tag: '@long' }, async ({ page }) => {
  await signIn(page)
  await search(page, '深圳', '西安')
  await top(page).getByRole('navigation').locator('[aria-current=date] + button').click()
  await tap(page, '航空公司')
  const company = page.getByRole('radio', { name: /航空$/ }).first()
  const name = (await company.textContent())!.trim()
  await company.click()
  await page.getByRole('button', { name: '确定' }).click()
  const flights = top(page).getByRole('button', { name: /机型/ })
  await expect(flights.first()).toContainText(name)
  await expect(flights.filter({ hasNotText: name })).toHaveCount(0)
  const date = (await top(page).locator('[aria-current=date] b').textContent())!
  await flights.first().click()

  await top(page)
    .getByRole('listitem')
    .filter({ hasText: /经济舱.*充足/ })
    .last()
    .getByRole('button')
    .click()
  await fillIn(page, 0, '王小明', '440301 19960520 123x')
  await fillIn(page, 1, 'Anna', '110101199003072341')
  await tap(page, '去付款')
  await expect(page.getByText('请输入正确的乘客姓名')).toBeVisible()
  await top(page).getByPlaceholder('请输入姓名').nth(1).fill('安娜')
  const total = (await top(page).getByText('合计：').textContent())!.replace('合计：', '')
  const ordering = page.waitForRequest('**/Aircraft/CreateOrder')
  await tap(page, '去付款')
  /** The data of an order for another passenger in the same cabin. */
  async function sameSeat() {
    const { PassagersList, ...seat } = (await ordering).postDataJSON()
    const { FromStationCode: FromCode, ToStationCode: ToCode, DepartureDate: QueryDate } = seat
    const { SeatList } = await ask(page, 'Aircraft/GetFlightInfo', { ...seat, FromCode, ToCode, QueryDate })
    const CertificatesNumber = btoa(btoa('110101199001010011'))
    const passenger = { ...PassagersList[0], CertificatesNumber }
    return { ...seat, PaymentMoney: SeatList[0].TotalAmount, PassagersList: [passenger] }
  }

  await expectPage(page, 'shopPage/order/payment')
  await expect(top(page).getByText(total, { exact: true })).toBeVisible()
  await top(page).getByRole('radio', { name: '微信支付' }).click()
  await tap(page, '确认支付')
  await page.getByRole('button', { name: '确认付款' }).click()

  await expectPage(page, 'navPage/ticket/order')
  await expect(top(page).getByRole('article')).toHaveCount(1)
  await tap(page, '订单详情')
  await expect(top(page)).toContainText('安娜')
  const { List: orders } = await ask(page, 'Aircraft/OrderList', { OrderDataType: 2 })
  const [{ OrderId }] = orders
  const order = await ask(page, 'Aircraft/GetOrder', { OrderId })
  expect(order).toMatchObject({
    DepartureTime: expect.stringContaining(date),
    FlightCompanyName: name,
    SeatName: expect.stringContaining('经济舱'),
    PassengersList: [
      { PassengerName: '王小明', CertificatesNumber: '4403**********123X' },
      { PassengerName: '安娜', CertificatesNumber: '1101**********2341' },
    ],
    TicketContactTel: '13800138000',
  })
  // the airline writes the tickets, and he looks at the open order again
  await expect(async () => {
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
    await expect(top(page).getByRole('button', { name: '退票' })).toBeVisible({ timeout: 1000 })
  }).toPass({ timeout: 30000 })
  // the order doesn't say at once that its refund was asked for
  await page.route('**/Aircraft/GetOrder', async route => {
    const response = await route.fetch()
    const { Data, ...answer } = await response.json()
    await route.fulfill({ response, json: { ...answer, Data: { ...Data, OrdersStatus: 30 } } })
  })
  await tap(page, '退票')
  await page.getByRole('button', { name: '确认退票' }).click()
  await expect(page.getByText('退票审核中').first()).toBeVisible()
  await page.goBack()
  await expect(top(page).getByRole('button', { name: '退票中' })).toBeVisible()
  await page.goBack()
  await tap(page, '订单详情')
  await expect(top(page).getByRole('button', { name: '退票中' })).toBeVisible()
  expect(await ask(page, 'Aircraft/OrderList', { OrderDataType: 2 })).toMatchObject({ List: [{ OrdersStatus: 70 }] })
  // an order that never says so was refused its refund, which can be requested again
  await page.clock.setFixedTime(Date.now() + 600000)
  await page.goBack()
  await tap(page, '订单详情')
  await expect(top(page).getByRole('button', { name: '退票', exact: true })).toBeVisible()

  // of two orders that are over, the one that was tapped is deleted
  const act = (id: string, name: string) =>
    page.request.post('/services/act', { form: { group: '机票', id, act: name } })
  await act(OrderId, '同意退票')
  const { OrderId: later } = await ask(page, 'Aircraft/CreateOrder', await sameSeat())
  await act(later, '付款超时')
  await page.goBack()
  await top(page).getByRole('tab', { name: '历史订单' }).click()
  const past = top(page).getByRole('article')
  await expect(past).toHaveText([/已取消/, /已退票/])
  await past.last().getByRole('button', { name: '删除订单' }).click()
  await agree(page, '确定要删除该订单？')
  await expect(past).toHaveText([/已取消/])
  expect(await ask(page, 'Aircraft/OrderList', { OrderDataType: 1 })).toMatchObject({ List: [{ OrderId: later }] })
})

test('the home tab takes the city that was picked by its initials', async ({ page }) => {
  await signIn(page)
  await tap(page, '选择城市')
  // this phone has no permission for its position
  await page.getByRole('alertdialog').getByRole('button', { name: '暂不' }).click()
  await expect(top(page).getByText('无法获取定位，点击重新获取')).toBeVisible()
  await top(page).getByPlaceholder('城市名/拼音/首字母').fill('xm')
  await tap(page, '厦门')
  await expect(top(page).getByRole('button', { name: '选择城市' })).toHaveText('厦门')
})
