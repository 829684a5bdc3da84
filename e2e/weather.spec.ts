import { expect, test } from '@playwright/test'
import { expectPage, go, holdCalls, logIn, makeAccount, newPhone, signIn, tap, top } from './person'
import { enterAsRider } from './rider'

test('an answer that comes late opens nothing over the page that the person went on to', async ({ page }) => {
  await signIn(page)
  const release = await holdCalls(page, '**/Movies/GetMoviesUrl')
  const asked = page.waitForRequest('**/Movies/GetMoviesUrl')
  await top(page).getByText('电影票').click()
  await page.getByRole('button', { name: '同意' }).click()
  await asked
  await go(page, 'pages/car/car')
  await expectPage(page, 'pages/car/car')
  const answered = page.waitForResponse('**/Movies/GetMoviesUrl')
  release()
  await (await answered).finished()
  await page.waitForTimeout(300)
  await expectPage(page, 'pages/car/car')
  await page.goBack()
  await expectPage(page, 'pages/pageTab/home')
})

test('the notice of what a page waits for leaves with the person', async ({ page }) => {
  await signIn(page)
  await go(page, 'navPage/minPage/set')
  const release = await holdCalls(page, '**/AddressBase/**')
  await go(page, 'communityPage/mine/address/address')
  const waiting = page.getByRole('status').filter({ hasText: '加载中...' })
  await expect(waiting).toBeVisible()
  await tap(page, '返回')
  await expectPage(page, 'navPage/minPage/set')
  await expect(waiting).toBeHidden()
  release()
})

test('a list that turned out empty while the person was elsewhere tells him so when he is back', async ({ page }) => {
  await enterAsRider(page)
  const release = await holdCalls(page, '**/OrderChargeController/**')
  const asked = page.waitForRequest('**/OrderChargeController/**')
  await go(page, 'trip/subPackages/Charging_record/Charging_record')
  await asked
  await go(page, 'pages/car/car')
  await expectPage(page, 'pages/car/car')
  const answered = page.waitForResponse('**/OrderChargeController/**')
  release()
  await (await answered).finished()
  await page.waitForTimeout(100)
  await page.goBack()
  await expect(page.getByText('没有充电记录')).toBeVisible()
  await expectPage(page, 'pages/pageTab/home')
})

test('without a network a page can be left, keeps what it had, and loads when it is asked to', async ({ page }) => {
  const [cards, addresses] = ['shopPage/withdraw/cashAccount', 'communityPage/mine/address/address']
  await signIn(page)
  await go(page, cards)
  await expect(top(page).getByRole('button', { name: '添加银行卡' })).toBeVisible()

  await page.route('**/api/**', route => route.abort())
  await go(page, addresses)
  const again = top(page).getByRole('button', { name: '重新加载' })
  await expect(again).toBeVisible()
  await top(page).getByRole('button', { name: '返回' }).click()
  await expect(top(page).getByRole('button', { name: '添加银行卡' })).toBeVisible()
  await expect(page.getByRole('alertdialog')).toHaveCount(0)

  await go(page, addresses)
  await expect(again).toBeVisible()
  await page.unroute('**/api/**')
  await again.click()
  await expect(top(page).getByRole('button', { name: '添加收货地址' })).toBeVisible()
  await expect(again).toHaveCount(0)
})

test('a file that got lost comes later, and takes nothing else away', async ({ page }) => {
  const files = /assets\/(Slides|camera-2-line|SettingsPage)-/
  await page.route(files, route => route.abort())
  const lost = page.waitForEvent('requestfailed', file => file.url().includes('Slides'))
  await signIn(page)
  await lost
  await go(page, 'communityPage/publish/circle')
  await expect(top(page).getByRole('article').first()).toBeVisible()
  await go(page, 'navPage/seachPage/seach')
  const words = top(page).locator('input')
  await words.fill('手机')
  await go(page, 'navPage/minPage/set')
  await expect(top(page).getByText('页面没有打开')).toBeVisible()

  await page.unroute(files)
  await tap(page, '重新加载')
  await expect(top(page).getByText('退出账号')).toBeVisible()
  await page.goBack()
  await expect(words).toHaveValue('手机')
  await page.goBack()
  await expect(top(page).getByRole('button', { name: '发布动态' }).locator('svg')).toBeVisible()
  await page.goBack()
  await expect(top(page).locator('.van-swipe').first()).toBeVisible()
})

test('who signs in after a lapsed login meets no page and no number of the last person', async ({ page }) => {
  const next = newPhone()
  await makeAccount(page, next, '小红')
  // only the first one has unread messages
  const lines: object[] = []
  await page.routeWebSocket('**/ws', line => {
    if (!lines.length) line.send(JSON.stringify([{ MsgType: 0, Number: 7 }]))
    lines.push(line)
  })
  await signIn(page)
  await expect(page.getByLabel('未读消息')).toHaveText('7')
  const own = 'shopPage/order/fefilldetail'
  await go(page, `${own}?of=小明`)
  await expectPage(page, own)

  const ended = { json: { ErrorCode: 403, Data: null, Msg: '' } }
  await page.route('**/AddressBase/**', route => route.fulfill(ended), { times: 1 })
  await go(page, 'communityPage/mine/address/address')
  const login = top(page).getByRole('heading', { name: '欢迎登录朔贝乐' })
  await expect(login).toBeVisible()
  // without a login his pages stay as they are, out of sight
  await page.goBack()
  await expect(top(page).getByText('请登录')).toBeVisible()
  await expect(top(page).getByRole('button', { name: '添加收货地址' })).toBeHidden()
  await expect(page.locator(`main[data-page="${own}"]`)).toHaveCount(1)
  await tap(page, '登录')
  await expect(login).toBeVisible()
  await logIn(page, next)
  await expect(page.getByRole('navigation').getByText('首页')).toBeVisible()
  await expect(page.locator(`main[data-page="${own}"]`)).toHaveCount(0)
  await expect(page.getByLabel('未读消息')).toHaveCount(0)
})
