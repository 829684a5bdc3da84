import { randomInt } from 'node:crypto'
import { expect, type Page } from '@playwright/test'

let last = randomInt(1e8)
/** A phone number that no other journey uses. */
export const newPhone = () => `139${String(++last % 1e8).padStart(8, '0')}`

/** Opens a page of the app by its address, past the first-start slides. */
export async function open(page: Page, path: string) {
  await page.addInitScript(() => localStorage.setItem('launchFlag', 'true'))
  await page.goto(`/#/${path}`)
}

/** Opens a page as after a reload: the app itself has written its address. */
export async function reopen(page: Page, path: string) {
  await open(page, '')
  await page.evaluate(address => {
    history.replaceState({ depth: 0, length: history.length }, '', `#/${address}`)
    location.reload()
  }, path)
}

/** Goes to another address while the app is open. */
export const go = (page: Page, path: string) => page.evaluate(address => (location.hash = `#/${address}`), path)

/** The page on top; those under it stay alive and hold the same words. */
export const top = (page: Page) => page.locator('main.page:not(.covered)')

/** Taps a button of the page on top, by the whole of its name or by a pattern. */
export const tap = (page: Page, name: string | RegExp) => top(page).getByRole('button', { name, exact: true }).click()

export const expectPage = (page: Page, path: string) => expect(top(page)).toHaveAttribute('data-page', path)

/** Gives the last of the answers that a dialog offers, the one that goes on. */
export const agree = (page: Page, text: string | RegExp) =>
  page.getByRole('alertdialog').filter({ hasText: text }).getByRole('button').last().click()

/** The next call of a path doesn't reach the server. */
export const loseCall = (page: Page, path: string) => page.route(path, route => route.abort(), { times: 1 })

/** The server does what the next call of a path says, and the phone doesn't hear of it. */
export const loseAnswer = (page: Page, path: string) =>
  page.route(path, route => route.fetch().then(() => route.abort()), { times: 1 })

/** Calls of a path wait until the answer is called. */
export async function holdCalls(page: Page, path: string) {
  let release = () => {}
  const held = new Promise<void>(resolve => (release = resolve))
  await page.route(path, route => held.then(() => route.fallback()))
  return release
}

/** Reads the code from the text message that the browser shows, and puts the message away. */
export async function readCode(page: Page) {
  const message = page.getByRole('button', { name: '短信' })
  const code = /验证码 (\d{6})/.exec((await message.textContent()) ?? '')![1]
  await message.click()
  return code
}

/** Fills in the login page that is open, and sends it. */
export async function logIn(page: Page, phone: string) {
  await top(page).getByLabel('手机号').fill(phone)
  await top(page).getByRole('button', { name: '获取验证码' }).click()
  await top(page)
    .getByLabel('验证码')
    .fill(await readCode(page))
  const tick = top(page).getByRole('checkbox')
  if ((await tick.getAttribute('aria-checked')) === 'false') await tick.click()
  await top(page).getByRole('button', { name: '确认登录' }).click()
}

/** Signs a new person up by hand, through the login page and the profile pages; ends on the home tab. */
export async function signUp(page: Page, phone = newPhone(), name = '小明') {
  await open(page, 'pages/login/login')
  await logIn(page, phone)
  await fillProfile(page, name)
  await arrive(page)
  return phone
}

/** Goes through the pages that ask somebody new who he is. */
export async function fillProfile(page: Page, name = '小明') {
  await expect(top(page).getByRole('heading', { name: '让我们了解您' })).toBeVisible()
  await top(page).getByRole('button', { name: '下一步' }).click()
  await expect(top(page).getByRole('heading', { name: '标签', exact: true })).toBeVisible()
  await expect(top(page).getByText('工程师')).toBeVisible()
  await top(page).getByRole('button', { name: '下一步' }).click()
  await top(page).getByPlaceholder('请输入昵称').fill(name)
  await top(page).getByRole('button', { name: '进入朔贝生活' }).click()
}

/** Calls the app API as the user who is signed in, or as another one, and returns the data. */
export async function ask(page: Page, path: string, data: object = {}, token?: string) {
  const Token = token ?? (await page.evaluate(() => JSON.parse(localStorage.getItem('Token')!)))
  const { ErrorCode, Data, Msg } = await (await page.request.post(`/api/${path}`, { headers: { Token }, data })).json()
  expect(ErrorCode, `${path}: ${Msg}`).toBe(200)
  return Data
}

/** Stores an address of the user who is signed in. */
export const addAddress = (page: Page, receiver: string) =>
  ask(page, 'AddressBase/AddDeliveryAddress', {
    receiver,
    mobilePhone: '13800138000',
    provinceCode: '440000',
    cityCode: '440300',
    areaCode: '440306',
    address: '幸福路8号',
  })

/** Scans a code: the browser asks for its text. */
export async function scanText(page: Page, text: string) {
  await page.getByRole('button', { name: '输入' }).click()
  await page.getByPlaceholder('二维码内容').fill(text)
  await page.getByRole('button', { name: '确定' }).click()
}

/** A picture of one pixel. */
export const pixel = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

/** Pays with WeChat on the payment page, which has to show the price in yuan. */
export async function pay(page: Page, price: number) {
  await expect(top(page).getByText(`￥${price.toFixed(2)}`, { exact: true })).toBeVisible()
  await tap(page, '确认支付')
  await page.getByRole('dialog', { name: '微信支付' }).getByRole('button', { name: '确认付款' }).click()
}

/** The server refuses the next call of a path. */
export const refuse = (page: Page, path: string, Msg: string) =>
  page.route(path, route => route.fulfill({ json: { ErrorCode: 500, Data: null, Msg } }), { times: 1 })

/** Makes an account, and tells what a phone keeps of its login. */
export async function makeAccount(page: Page, phone = newPhone(), name = '小明') {
  const call = async (path: string, data: object) => {
    const answer = await page.request.post(`/api/${path}`, { data })
    return { ...(await answer.json()).Data, message: decodeURIComponent(answer.headers()['x-text-message'] ?? '') }
  }
  const { message } = await call('Login/GetPhoneCode', { phone, codeType: 1 })
  const { Token: first } = await call('Login/PhoneLogin', { phone, code: /验证码 (\d{6})/.exec(message)![1] })
  const { data, UserSig, IMSig } = await call('User/SetUserInformation', { Token: first, userName: name })
  const identity = JSON.stringify({ userId: UserSig, userSig: IMSig, user: name, img: '' })
  return { Token: data.Token, userInfo: identity, userTIMInfo: identity, phone, isDynamic: 1, isCheck: true }
}

/** Opens the app on a phone that remembers a login; ends on the home tab. */
export async function enter(page: Page, login: Awaited<ReturnType<typeof makeAccount>>) {
  // an app that is open already would go on as it is
  await page.goto('about:blank')
  await page.addInitScript(values => {
    if (sessionStorage.getItem('isSignedIn')) return
    sessionStorage.setItem('isSignedIn', 'true')
    for (const [key, value] of Object.entries(values)) localStorage.setItem(key, JSON.stringify(value))
  }, login)
  await open(page, 'pages/pageTab/home')
  await arrive(page)
}

/** Opens the app with a new person signed in. */
export async function signIn(page: Page, phone = newPhone(), name = '小明') {
  await enter(page, await makeAccount(page, phone, name))
  return phone
}

async function arrive(page: Page) {
  await expect(page.getByRole('navigation').getByText('首页')).toBeVisible()
  // newcomers are offered a gift over the home tab; it may be gone with the tab before it is closed
  const closeGift = page.getByRole('dialog', { name: '新人礼包' }).getByLabel('关闭')
  await page.addLocatorHandler(closeGift, () => closeGift.click({ timeout: 1000 }).catch(() => {}), {
    noWaitAfter: true,
  })
}

/** Scrolls on until what was on the screen is far away. */
export const readOn = (page: Page) =>
  top(page).evaluate(async list => {
    for (let times = 0; times < 10; times++) {
      list.scrollBy(0, 600)
      await new Promise(resolve => setTimeout(resolve, 50))
    }
  })
