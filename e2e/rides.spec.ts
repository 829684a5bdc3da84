import { expect, type Page, test } from '@playwright/test'
import { agree, ask as askFor, expectPage, go, holdCalls, open, refuse, signIn, tap, top } from './person'

test.use({ geolocation: { longitude: 114.05, latitude: 22.54 }, permissions: ['geolocation'] })

const ask = (page: Page, path: string, data: object) => askFor(page, `Travel/${path}`, data)

/** What a driver sees of all rides. */
const ridesOutside = async (page: Page) => (await page.request.get('/services')).text()

/** Lets the driver and his passenger do the next things at once. */
async function hurry(page: Page, ...acts: string[]) {
  const { OrderId: id } = await ask(page, 'GetOrderInProgress', { orderType: 1 })
  for (const act of acts) await page.request.post('/services/act', { form: { group: '打车', id, act } })
}

/** Puts the pin of the map to another place. */
async function drag(page: Page) {
  await page.mouse.move(180, 300)
  await page.mouse.down()
  await page.mouse.move(60, 220, { steps: 5 })
  await page.waitForTimeout(200)
  await page.mouse.up()
}

test(
  'a car is called once to where the hand has put the pin, comes, and is paid and invoiced',
  { tag: '@long' },
  async ({ page }) => {
    await signIn(page)
    await open(page, 'navPage/taking/taking')
    const pickUp = top(page).getByRole('button', { name: /^你将在/ })
    await expect(pickUp).toContainText('推荐上车点')

    await pickUp.click()
    await top(page).getByLabel('地址').fill('火车站')
    await tap(page, /^深圳火车站/)
    await expect(pickUp).toContainText('深圳火车站')
    await tap(page, '查 询')
    await expect(page.getByText('请选择目的地')).toBeVisible()
    await tap(page, '你要去哪儿')
    await top(page).getByLabel('地址').fill('博物馆')
    await tap(page, /^深圳博物馆/)
    // the map has come back to the same place, and nothing else than a hand moves it
    await expect(pickUp).toContainText('深圳火车站')
    // no car is called to the former place while nobody knows the new one
    await page.route('**/geocode/regeo**', route => setTimeout(() => route.abort(), 1000), { times: 1 })
    await drag(page)
    await tap(page, '查 询')
    await expect(page.getByText('请选择上车点')).toBeVisible()
    await drag(page)
    await expect(pickUp).toContainText('推荐上车点')
    const place = /你将在(.+?)上车/.exec((await pickUp.textContent())!)![1]

    await top(page).getByRole('tab', { name: '预约' }).click()
    await tap(page, '查 询')
    await expect(page.getByText('请选择预约时间')).toBeVisible()
    await top(page).getByRole('tab', { name: '现在' }).click()
    await refuse(page, '**/GetTravelEstimatedPrice', '附近车辆繁忙')
    await tap(page, '查 询')
    await expect(top(page).getByText('附近车辆繁忙')).toBeVisible()
    await tap(page, '重新加载')
    await expect(top(page).getByRole('checkbox')).toHaveCount(4)
    await top(page)
      .getByRole('checkbox', { name: /舒适型/ })
      .click()
    await expect(top(page).getByRole('button', { name: '确认呼叫' })).toContainText('经济型+舒适型')
    await top(page)
      .getByRole('checkbox', { name: /经济型/ })
      .click()
    await tap(page, '更换乘车人')
    const passenger = page.getByRole('dialog', { name: '更换乘车人' })
    await passenger.getByLabel('乘车人电话号码').fill('15412345678')
    await passenger.getByRole('button', { name: '确 认' }).click()
    await expect(page.getByText('请输入正确的手机号')).toBeVisible()
    await passenger.getByLabel('乘车人电话号码').fill('13912345678')
    await passenger.getByRole('button', { name: '确 认' }).click()
    await tap(page, /^确认呼叫/)

    await expectPage(page, 'navPage/taking/orderdetails')
    await expect(top(page)).toContainText('正在呼叫...')
    await expect(top(page)).toContainText(place)
    expect(await ask(page, 'GetOrderInProgress', { orderType: 1 })).toMatchObject({
      ...{ StartName: place, EndName: '深圳博物馆' },
      ...{ ToLongitude: expect.closeTo(114.05, 2), ToLatitude: expect.closeTo(22.55, 2) },
    })
    expect(await ridesOutside(page)).toMatch(RegExp(`13912345678：\\S+ \\S+ ${place} → 深圳博物馆`))
    expect(await ask(page, 'OrderList', {})).toMatchObject({ List: [{ CarTypeName: '舒适型' }] })
    await hurry(page, '司机接单', '到达上车点', '乘客上车', '到达目的地')
    await top(page).getByRole('button', { name: '立即付款' }).click({ timeout: 20000 })
    await top(page).getByRole('radio', { name: '微信支付' }).click()
    await tap(page, '确认支付')
    await page.getByRole('button', { name: '确认付款' }).click()

    await expectPage(page, 'navPage/taking/takorder')
    await expect(top(page).getByText('已完成')).toHaveCount(1)
    await tap(page, '开发票')
    await tap(page, /^舒适型/)
    await top(page).getByRole('radio', { name: '个人/非企业' }).click()
    await tap(page, '提交电子发票')
    await expect(top(page).getByText('请输入收件人邮箱')).toBeVisible()
    for (const label of ['发票抬头', '收件人', '手机号码', '邮箱地址'])
      await top(page).getByRole('textbox', { name: label }).fill('小明')
    const email = top(page).getByRole('textbox', { name: '邮箱地址' })
    await email.fill('ming.li@accounting.shuobeile.example')
    await tap(page, '提交电子发票')
    await expect(top(page).getByText('邮箱地址不能超过30个字符')).toBeVisible()
    await email.fill('ming.li@shuobeile.example')
    await tap(page, '提交电子发票')
    await expect(top(page).getByText('暂无可开票行程～')).toBeVisible()
  },
)

test('the car comes to where the person is now, unless he has chosen another place', async ({ page }) => {
  await page.addInitScript(() => {
    const place = () => ({ longitude: 114.05, latitude: Number(sessionStorage.getItem('latitude') ?? 22.54) })
    navigator.geolocation.getCurrentPosition = tell => tell({ coords: place() } as GeolocationPosition)
  })
  const phone = await signIn(page)
  // another phone has changed his number since he signed in here
  await page.waitForFunction(() => localStorage.getItem('userId'))
  await page.evaluate(() => localStorage.setItem('phone', '"13912345678"'))
  /** Asks for cars at once, and tells for which latitude. The person is at another one when he comes back to the map. */
  async function pickedUpAt(later: number) {
    const asked = page.waitForRequest('**/Travel/GetTravelEstimatedPrice')
    await tap(page, '查 询')
    const { FromLatitude, PassengerPhone } = (await asked).postDataJSON()
    expect(PassengerPhone).toBe(phone)
    await page.evaluate(to => sessionStorage.setItem('latitude', `${to}`), later)
    await page.goBack()
    return Number(FromLatitude)
  }
  const search = async (button: string | RegExp, place: string) => {
    await tap(page, button)
    await top(page).getByLabel('地址').fill(place)
    await tap(page, RegExp(`^深圳${place}`))
  }

  await go(page, 'navPage/taking/taking')
  await search('你要去哪儿', '博物馆')
  const before = await pickedUpAt(22.6)
  expect((await pickedUpAt(22.6)) - before).toBeCloseTo(0.06, 3)

  await search(/^你将在/, '火车站')
  const chosen = await pickedUpAt(22.65)
  expect(await pickedUpAt(22.65)).toBe(chosen)
  // a place that he has chosen for another visit may be far away by now
  await tap(page, '返回')
  await go(page, 'navPage/taking/taking')
  expect((await pickedUpAt(22.65)) - before).toBeCloseTo(0.11, 3)

  // and to the time that he has reserved
  await search(/^你将在/, '火车站')
  await top(page).getByRole('tab', { name: '预约' }).click()
  await tap(page, '预约时间')
  const times = page.getByRole('dialog', { name: '预约时间' })
  await times.getByText('后天').click()
  await times.getByRole('button', { name: '确认' }).click()
  const time = top(page).getByRole('button', { name: /^\d{4}-/ })
  const departure = (await time.textContent())!
  await tap(page, '查 询')
  // he is back at the map before the car is called
  const release = await holdCalls(page, '**/Travel/OrderCar')
  await tap(page, /^确认呼叫/)
  await page.goBack()
  release()
  await agree(page, '您有待处理订单，是否前往？')
  await expectPage(page, 'navPage/taking/orderdetails')
  expect(await ask(page, 'GetOrderInProgress', { orderType: 2 })).toMatchObject({ EndName: '深圳博物馆' })
  expect(await ridesOutside(page)).toContain(`${departure}:00 深圳火车站 → 深圳博物馆`)

  // the next ride begins where he is by then
  await page.goBack()
  await expect(top(page).getByRole('button', { name: /^你将在/ })).toContainText('推荐上车点')
})

test('cars stand on the map although its first place was dragged away', async ({ page }) => {
  await signIn(page)
  const release = await holdCalls(page, '**/geocode/regeo**')
  const asked = page.waitForRequest('**/geocode/regeo**')
  await go(page, 'navPage/taking/taking')
  await asked
  await drag(page)
  release()
  await expect(top(page).getByAltText('司机位置').first()).toBeVisible()
  await expect(top(page).getByRole('button', { name: /^你将在/ })).toContainText('推荐上车点')
})

test('a ride and the list under it show what has become of it', async ({ page }) => {
  await signIn(page)
  await ask(page, 'OrderCar', {
    FromLongitude: 114.06,
    FromLatitude: 22.54,
    ToLongitude: 114.1,
    ToLatitude: 22.55,
    OrderType: 1,
    PassengerPhone: '13912345678',
    CarTypeData: [{ CarType: 2, TravelPlatform: 1 }],
  })
  await go(page, 'navPage/taking/takorder')
  await top(page).getByText('正在呼叫').click()
  await tap(page, '取消呼叫')
  await hurry(page, '司机接单')
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('司机已接单，无法取消')).toBeVisible()
  await expect(top(page)).toContainText('司机正在赶来的路上了')

  await hurry(page, '到达上车点', '乘客上车', '到达目的地')
  await page.goBack()
  await top(page).getByText('待付款').click()
  await tap(page, '立即付款')
  await top(page).getByRole('radio', { name: '微信支付' }).click()
  await tap(page, '确认支付')
  await page.getByRole('button', { name: '确认付款' }).click()
  await expectPage(page, 'navPage/taking/takorder')
  await expect(top(page).getByText('已完成')).toBeVisible()
  await tap(page, '返回')
  await expect(top(page).getByText('待付款')).toHaveCount(0)
})
