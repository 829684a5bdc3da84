import { expect, type Page } from '@playwright/test'

let people = 0
/** A phone number that no other journey uses. */
export const newPhone = () =>
  `139${String(process.pid % 10000).padStart(4, '0')}${String(++people * 37 + Math.floor(Math.random() * 9000))
    .padStart(4, '0')
    .slice(-4)}`

/** Opens a page of the app by its address, past the first-start slides. */
export async function open(page: Page, path: string) {
  await page.addInitScript(() => localStorage.setItem('launchFlag', 'true'))
  await page.goto(`/#/${path}`)
}

/** The page on top; those under it stay alive and hold the same words. */
export const top = (page: Page) => page.locator('main.page:not(.covered)')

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

/** Signs a new person in through the login page and the profile pages; ends on the home tab. */
export async function signIn(page: Page, phone = newPhone(), name = '小明') {
  await open(page, 'pages/login/login')
  await logIn(page, phone)
  await expect(top(page).getByRole('heading', { name: '让我们了解您' })).toBeVisible()
  await top(page).getByRole('button', { name: '下一步' }).click()
  await expect(top(page).getByRole('heading', { name: '标签', exact: true })).toBeVisible()
  await expect(top(page).getByText('工程师')).toBeVisible()
  await top(page).getByRole('button', { name: '下一步' }).click()
  await top(page).getByPlaceholder('请输入昵称').fill(name)
  await top(page).getByRole('button', { name: '进入朔贝生活' }).click()
  await expect(page.getByRole('navigation').getByText('首页')).toBeVisible()
  // newcomers are offered a gift over the home tab
  const closeGift = page.getByRole('dialog', { name: '新人礼包' }).getByLabel('关闭')
  await page.addLocatorHandler(closeGift, () => closeGift.click())
  return phone
}
