import { expect, type Page, test } from '@playwright/test'
import { toBuffer } from 'qrcode'
import {
  enter,
  expectPage,
  go,
  holdCalls,
  loseAnswer,
  makeAccount,
  open,
  scanText,
  signIn,
  signUp,
  top,
} from './person'

const HOME = 'pages/pageTab/home'

test('the home tab keeps what it showed when the server is gone', async ({ page }) => {
  await signIn(page)
  const home = page.locator(`main[data-page="${HOME}"]`)
  // the picture of an activity is shown only while there is one
  const shown = () =>
    home
      .locator('img[alt]:not([aria-label="平台活动"] *), h3')
      .evaluateAll(all => all.map(it => it.getAttribute('alt') ?? it.textContent))
  // goods and adverts come in separate answers, and the other slides later
  await expect(home.getByAltText('绿色出行月').first()).toBeAttached()
  await expect(home.locator('h3').first()).toBeVisible()
  await expect(home.getByAltText('大牌精选')).toBeVisible()
  const before = await shown()

  await page.route(/\/(api|map|cityjson)/, route => route.abort())
  const release = await holdCalls(page, '**/assets/pages-*')
  await page.reload()
  await expect.poll(shown).toEqual(before)
  // who taps another tab and this one again stays here, also when the other one could open only later
  const tab = (name: string) => page.getByRole('navigation').getByText(name)
  const table = page.waitForEvent('requestfinished', file => file.url().includes('assets/pages-'))
  await tab('发现').click()
  await tab('首页').click()
  release()
  await table
  await page.waitForTimeout(300)
  await expectPage(page, HOME)

  await tab('发现').click()
  await expectPage(page, 'pages/pageTab/community')
  const lastCall = page.waitForEvent('requestfailed', call => call.url().includes('GetActivityEntranceImg'))
  await tab('首页').click()
  await lastCall
  expect(await shown()).toEqual(before)
  await expect(home).toBeVisible()
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
})

test('a start asks for the content of the home tab once, while the script of the app is on its way', async ({
  page,
}) => {
  await page.addInitScript(() => localStorage.setItem('MobilePhoneModel', '小米'))
  const calls: string[] = []
  page.on('request', call => /HomePageAdvert|GetActivityEntrance/.test(call.url()) && calls.push(call.url()))
  let hasScript = false
  await page.route(/assets\/main-.*js/, async route => {
    await expect.poll(() => calls.length).toBe(4)
    hasScript = true
    await route.continue()
  })
  await open(page, HOME)
  await expect(top(page).locator('h3').first()).toBeVisible()
  expect([hasScript, calls.length, new Set(calls).size]).toEqual([true, 4, 4])
  const text = await (await page.request.get('/')).text()
  expect(text.indexOf('<meta charset')).toBeLessThan(1024)
})

async function openHome(page: Page) {
  await open(page, HOME)
  await page.getByRole('alertdialog').getByText('取消').click()
}

/** Scans a code; in a browser it can be typed. */
async function scan(page: Page, text: string) {
  await top(page).getByRole('button', { name: '扫一扫' }).click()
  await scanText(page, text)
}

test('a scanned code opens its page', async ({ page }) => {
  await openHome(page)
  // who has declined to sign in is asked again when he scans, also by a key, and with a look at another app meanwhile
  await go(page, 'pages/login/login')
  await expectPage(page, 'pages/login/login')
  await page.goBack()
  await expectPage(page, HOME)
  await top(page).getByRole('button', { name: '扫一扫' }).press('Enter')
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await scanText(page, 'https://a.cn/r?zvqid=88010001')
  await expect(page.getByRole('alertdialog')).toContainText('登录即可绑定店铺')
  // otherwise the gift for new users would cover the scanner
  const login = await makeAccount(page)
  await page.request.post('/api/User/ReceiveNewUserGift', { headers: { token: login.Token } })
  await enter(page, login)
  // files that get lost are asked for again
  await page.route('**/assets/scan-*', route => route.abort())
  await top(page).getByRole('button', { name: '扫一扫' }).click()
  await expect(page.getByText('网络错误，请重试')).toBeVisible()
  await page.unroute('**/assets/scan-*')
  await page.route('**/assets/ScannerView-*', route => route.abort(), { times: 2 })
  for (const [text, path] of [
    ['https://a.cn/r?userId=7&shopId=1001', 'trip/pages/shop_copy/shop_copy'],
    ['https://a.cn/r?zvqid=88010001', 'trip/pages/rentCarMeal/rentCarMeal'],
    ['https://a.cn/r?bms=BT60010001', 'trip/pages/rentBatteryMeal/rentBatteryMeal'],
    ['https://a.cn/r?charger=10086', 'trip/subPackages/Charging_pile_info/Charging_pile_info'],
    ['https://a.cn/#/navPage/localityPage/map', 'navPage/localityPage/map'],
  ]) {
    await scan(page, text)
    await expect(top(page)).toHaveAttribute('data-page', path)
    await page.goBack()
  }

  // a printed code opens no page that pays
  await scan(page, 'https://a.cn/#/shopPage/order/payment?ticketOrder=1&ticketAmount=1')
  await expect(page.getByText('识别二维码失败')).toBeVisible()
  await page.getByRole('button', { name: '扫一扫' }).click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '相册' }).click()
  const buffer = await toBuffer('https://a.cn/#/pages/goodsDetail/goodsDetail?productId=p9', { width: 400 })
  await (await chooser).setFiles({ name: 'code.png', mimeType: 'image/png', buffer })
  await expectPage(page, 'pages/goodsDetail/goodsDetail')
  expect(page.url()).toContain('productId=p9')

  // from the search page an e-bike leads to the older rental pages
  await open(page, 'navPage/seachPage/seach')
  await scan(page, 'https://a.cn/r?zvqid=88010001')
  await expectPage(page, 'navPage/tripPage/rentCar')
})

test('a user who signs up after looking around gets the gift at the next start, once', async ({ page, context }) => {
  await open(page, HOME)
  await page.getByRole('alertdialog').getByText('确定').click()
  // the login page doesn't open over a page that the user has opened meanwhile
  await top(page).getByRole('button', { name: '选择城市' }).click()
  await page.waitForTimeout(1200)
  await expectPage(page, 'navPage/city/city')
  await signUp(page)
  let next = await context.newPage()
  await open(next, HOME)
  const offer = next.getByRole('dialog', { name: '新人礼包' })
  await loseAnswer(next, '**/User/ReceiveNewUserGift')
  await offer.getByRole('button', { name: '立即领取' }).click()
  await expect(offer.getByText('已领取', { exact: true })).toBeVisible()

  await open(next, 'shopPage/homechildren/newgiftbag')
  await top(next).getByRole('button', { name: '已领取' }).click()
  await expect(next.getByText('您已经领取过该礼包了')).toBeVisible()

  next = await context.newPage()
  const answered = next.waitForResponse(/IsReceiveNewUserGift/)
  await open(next, HOME)
  await answered
  await expect(top(next).locator('h3').first()).toBeVisible()
  await expect(next.getByRole('dialog')).toHaveCount(0)
})
