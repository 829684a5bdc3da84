import { expect, type Page, test } from '@playwright/test'
import { enter, makeAccount } from './person'

/** One of several things that serve one rider at a time. Each run of a journey on the same server takes another one. */
export function oneOf<Thing>(things: Thing[]) {
  const { repeatEachIndex, retry } = test.info()
  return things[(repeatEachIndex + retry) % things.length]
}

const rowsOf = async (page: Page, text: string) =>
  (await (await page.request.get('/services')).text()).split('<form').filter(form => form.includes(text))

/** Whether a rented device is locked, whatever the app says of it. */
export async function isLocked(page: Page, device: string) {
  const row = (await rowsOf(page, device)).find(form => /已锁|未锁/.test(form))
  return row && row.includes('已锁')
}

/**
 * What somebody outside the app does with the thing whose row on the page of the local services holds a text. The page
 * isn't opened: the app would go to the background.
 */
export async function act(page: Page, text: string, name: string) {
  const row = (await rowsOf(page, text)).find(form => form.includes(`value="${name}"`)) ?? ''
  const valueOf = (field: string) => new RegExp(`name="${field}" value="([^"]*)"`).exec(row)![1]
  await page.request.post('/services/act', { form: { group: valueOf('group'), id: valueOf('id'), act: name } })
}

/** Signs in a new person who has money on the rental side. Answers what he calls it with. */
export async function enterAsRider(page: Page, payment = 500) {
  const login = await makeAccount(page)
  await page.request.post('/api/User/ReceiveNewUserGift', { headers: { token: login.Token } })
  const signIn = await page.request.get('/api/TaZeLiTravel/AuthorizationLogin', { headers: { token: login.Token } })
  const { token, userInfo } = (await signIn.json()).Data.data
  async function ask(path: string, data: Record<string, string | number> = {}) {
    const form = { uid: userInfo.id, id: userInfo.id, ...data }
    const answer = await page.request.post(`/trip-api${path}`, { headers: { authorization: token }, form })
    const { success, data: found, msg } = await answer.json()
    expect(success, `${path}: ${msg}`).toBe(true)
    return found
  }
  /** From then on he is known by another identity, until his sign-in is renewed. */
  const joinGroup = () => ask('/MemberGroup/update', { userId: userInfo.id, virtualId: 9 })
  if (payment) await page.request.post('/pay/settle', { data: { order: await ask('/Recharge', { payment }) } })
  await enter(page, login)
  return { phone: login.phone, ask, joinGroup }
}

/** The same with a battery that he rents for a month. Answers its number too. */
export async function enterWithBattery(page: Page) {
  const rider = await enterAsRider(page)
  const [meal] = await rider.ask('/meal/selectMealByShopId', { shopId: 1001, type: 2 })
  const order = { mshop: 1001, meal: meal.id, paymeal: meal.month, dtype: 2, btype: 0, serviceTime: 720 }
  const { id } = await rider.ask('/MealOrderController/CreatMealOrder', order)
  await act(page, id, '绑定设备')
  return { ...rider, battery: (await rider.ask('/MealOrderController/equipment')).number as string }
}

/** The next payment sheet reports nothing, and the money arrives when the answer is called. */
export async function delayPayment(page: Page) {
  let payment: object | undefined
  await page.route(
    '**/pay/settle',
    route => {
      payment = route.request().postDataJSON()
      return route.abort()
    },
    { times: 1 },
  )
  return () => page.request.post('/pay/settle', { data: payment })
}
