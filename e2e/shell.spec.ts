import { expect, test, type Page } from '@playwright/test'
import { logIn, newPhone, open, readCode, signIn, signUp, top } from './person'

test('a newcomer passes the slides and signs in', async ({ page }) => {
  await page.goto('/')
  await expect(top(page).getByText('好物好价')).toBeVisible()
  for (const title of ['出行无忧', '本地生活']) {
    await swipe(page)
    await expect(top(page).getByText(title)).toBeInViewport()
  }
  await top(page).getByRole('button', { name: '立即体验' }).click()
  await expect(page.getByRole('navigation').getByText('首页')).toBeVisible()
  await signUp(page)
})

async function swipe(page: Page) {
  const line = await page.context().newCDPSession(page)
  const touch = (type: string, x?: number) =>
    line.send('Input.dispatchTouchEvent', { type, touchPoints: x === undefined ? [] : [{ x, y: 300 }] } as never)
  await touch('touchStart', 320)
  for (const x of [260, 180, 100, 40]) await touch('touchMove', x)
  await touch('touchEnd')
  await page.waitForTimeout(600)
}

for (const provider of ['微信', '支付宝', 'Apple'])
  test(`a ${provider} account binds a phone once, then signs in by itself`, async ({ page }) => {
    const account = newPhone()
    const authorise = async () => {
      await open(page, 'pages/login/login')
      const tick = top(page).getByRole('checkbox')
      if ((await tick.getAttribute('aria-checked')) === 'false') await tick.click()
      await top(page)
        .getByRole('button', { name: `${provider}登录` })
        .click()
      await page.getByPlaceholder('账号名').fill(account)
      await page.getByRole('button', { name: '同意授权' }).click()
    }
    await authorise()
    const pop = top(page).locator('.van-popup')
    await pop.getByLabel('手机号').fill(newPhone())
    await pop.getByRole('button', { name: '获取验证码' }).click()
    await pop.getByLabel('验证码').fill(await readCode(page))
    await pop.getByRole('button', { name: '确认绑定' }).click()
    await top(page).getByRole('button', { name: '下一步' }).click()
    await expect(top(page).getByText('工程师')).toBeVisible()
    await top(page).getByRole('button', { name: '下一步' }).click()
    await expect(top(page).getByPlaceholder('请输入昵称')).toHaveValue(account)
    await top(page).getByRole('button', { name: '进入朔贝生活' }).click()
    await expect(page.getByRole('navigation').getByText('首页')).toBeVisible()

    await page.evaluate(() => localStorage.removeItem('Token'))
    await page.reload()
    await authorise()
    await expect(page.getByRole('navigation').getByText('首页')).toBeVisible()
  })

test('the next person on the phone sees nothing of the last one', async ({ page }) => {
  await signIn(page)
  const mark = 'of the last person'
  await page.evaluate(text => {
    for (const key of ['address', 'user', 'shop', 'trip_data', 'token', 'myData', 'userIds', 'cardInfo', 'historyList'])
      localStorage.setItem(key, JSON.stringify(text))
    localStorage.setItem('TokenEnded', 'true')
  }, mark)
  const before = await page.evaluate(() => JSON.parse(localStorage.getItem('userId')!))
  await page.reload()
  await signUp(page)
  await expect.poll(() => page.evaluate(() => JSON.parse(localStorage.getItem('userId') ?? '0'))).not.toBe(before)
  expect(await page.evaluate(() => Object.values(localStorage).join())).not.toContain(mark)
})

test('a login that ended is ended once, and leaves no button dead', async ({ page }) => {
  const phone = await signIn(page)
  await page.route('**/api/**', route =>
    route.request().headers().token
      ? route.fulfill({ json: { ErrorCode: 403, Data: null, Msg: '' } })
      : route.continue(),
  )
  // this page asks for four things at once
  await page.evaluate(() => (location.hash = '#/pages/pageTab/min'))
  await expect(top(page).getByRole('heading', { name: '欢迎登录朔贝乐' })).toBeVisible()
  await page.waitForTimeout(1200)
  await expect(page.locator('main[data-page="pages/login/login"]')).toHaveCount(1)

  await page.unroute('**/api/**')
  await logIn(page, phone)
  await expect(top(page).getByText('小明')).toBeVisible()
  await top(page).getByText('设置').click()
  await expect(top(page).getByText('退出账号')).toBeVisible()
})

test('a visitor who declines to sign in comes back to what everybody may see', async ({ page }) => {
  const goods = 'pages/goodsDetail/goodsDetail'
  await open(page, `${goods}?productId=p2`)
  await expect(top(page)).toHaveAttribute('data-page', goods)
  for (const path of ['communityPage/mine/address/address', 'shopPage/minechildren/mineearnings'])
    await page.evaluate(address => (location.hash = `#/${address}`), path)
  await expect(top(page).getByRole('heading', { name: '欢迎登录朔贝乐' })).toBeVisible()
  await page.goBack()
  await expect(top(page)).toHaveAttribute('data-page', goods)
  await page.waitForTimeout(1000)
  await expect(top(page)).toHaveAttribute('data-page', goods)
})

test('maintenance takes the app away and gives it back', async ({ page }) => {
  const lines: { send: (text: string) => void }[] = []
  let counts = [{ MsgType: 0, Number: 2 }]
  let isOn = 'False'
  // a line that comes later, as one does with each login, hears how things stand
  const tell = (line: (typeof lines)[0]) => {
    line.send(JSON.stringify(counts))
    line.send(JSON.stringify({ APPIsBegin: isOn }))
  }
  await page.routeWebSocket('**/ws', line => (lines.push(line), tell(line)))
  await signIn(page)
  await expect(page.getByLabel('未读消息')).toHaveText('2')
  counts = [...counts, { MsgType: 3, Number: 1 }]
  lines.forEach(tell)
  await expect(page.getByLabel('未读消息')).toHaveText('3')
  isOn = 'True'
  lines.forEach(tell)
  const notice = top(page).getByText('系统维护中~')
  await expect(notice).toBeVisible()
  // nothing leads around it
  await page.evaluate(() => (location.hash = '#/navPage/userInfo/regard'))
  await expect(page).toHaveURL(/register\/maintain$/)
  await page.goBack()
  await expect(notice).toBeVisible()
  isOn = 'False'
  lines.forEach(tell)
  await expect(page.getByRole('navigation').getByText('首页')).toBeVisible()
  // the address stays in the browser's history, and nothing would ever lead away from it
  await page.evaluate(() => (location.hash = '#/pages/register/maintain'))
  await expect(page.locator('main[data-page="pages/register/maintain"]')).toHaveCount(0)
  await expect(page.getByRole('navigation').getByText('首页')).toBeVisible()
})

test('every way back leads back', async ({ page }) => {
  const [home, about, terms] = ['pages/pageTab/home', 'navPage/userInfo/regard', 'navPage/userInfo/agreement']
  const expectTop = (path: string) => expect(top(page)).toHaveAttribute('data-page', path)
  const arrow = top(page).getByRole('button', { name: '返回' })
  await open(page, `${about}?from=a%20%26b`)
  await top(page).getByText('《隐私政策》').click()
  await expectTop(terms)
  await page.goBack()
  await expectTop(about)
  await top(page).getByText('《隐私政策》').click()
  await arrow.click()
  await expectTop(about)
  // a page that was reloaded has nothing under it but the home tab, whose dialog closes first
  await page.reload()
  expect(new URLSearchParams(page.url().split('?')[1]).get('from')).toBe('a &b')
  await arrow.click()
  await expectTop(home)
  await expect(page.getByRole('alertdialog')).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('alertdialog')).toBeHidden()
  await expectTop(home)
})

test('a lost call is told of, also after a page was left with the same word on it', async ({ page }) => {
  await open(page, 'pages/login/login')
  await page.route('**/api/**', route => route.abort())
  const askCode = async () => {
    await top(page).getByLabel('手机号').fill(newPhone())
    await top(page).getByRole('button', { name: '获取验证码' }).click()
    await expect(page.getByText('网络错误，请重试')).toBeVisible()
  }
  await askCode()
  await page.evaluate(() => (location.hash = '#/pages/login/login?ActionType=1'))
  await expect(page.getByText('网络错误，请重试')).toBeHidden()
  await askCode()
})

test('a lost network is waited for, and the page comes back with its query', async ({ page, context }) => {
  await open(page, 'pages/login/login?ActionType=1&from=%E6%B7%B1%20%26%E5%9C%B3')
  await top(page).getByLabel('手机号').fill(newPhone())
  await page.waitForFunction(() =>
    performance.getEntriesByType('resource').some(({ name }) => name.includes('ErrorPage')),
  )
  await context.setOffline(true)
  await top(page).getByRole('button', { name: '获取验证码' }).click()
  const retry = top(page).getByRole('button', { name: '网络已断开' })
  await retry.click()
  await expect(page.getByText('网络异常,请稍后再试(-1)')).toBeVisible()
  await context.setOffline(false)
  await retry.click()
  await expect(top(page).getByRole('heading', { name: '欢迎登录朔贝乐' })).toBeVisible()
  const query = new URL(page.url()).hash.split('?')[1]
  expect(Object.fromEntries(new URLSearchParams(query))).toEqual({ ActionType: '1', from: '深 &圳' })
})

test('two people write to each other', async ({ browser }) => {
  const people = await Promise.all(
    ['小明', '小红'].map(async name => {
      const page = await browser.newPage()
      await signIn(page, newPhone(), name)
      return { page, identity: JSON.parse(await page.evaluate(() => JSON.parse(localStorage.getItem('userInfo')!))) }
    }),
  )
  // the chat room has no screen yet, so this speaks to the chat service as the app's client does
  const [one, other] = people
  const received = other.page.evaluate(
    ({ userId, userSig }) =>
      new Promise(resolve => {
        const line = new WebSocket(`${location.origin.replace('http', 'ws')}/chat`)
        line.onopen = () => line.send(JSON.stringify({ call: 1, action: 'login', userID: userId, userSig }))
        line.onmessage = ({ data }) => {
          const message = JSON.parse(data)
          if (message.event === 'received') resolve(message.data[0].text)
        }
      }),
    other.identity,
  )
  // nobody knows when the other one is there
  await one.page.evaluate(
    ({ userId, userSig, to }) => {
      const line = new WebSocket(`${location.origin.replace('http', 'ws')}/chat`)
      line.onopen = () => {
        line.send(JSON.stringify({ call: 1, action: 'login', userID: userId, userSig }))
        setInterval(() => line.send(JSON.stringify({ call: 2, action: 'send', to, text: '你好' })), 300)
      }
    },
    { ...one.identity, to: other.identity.userId },
  )
  expect(await received).toBe('你好')
})
