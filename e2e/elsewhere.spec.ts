import { expect, type Page, test } from '@playwright/test'
import { agree, expectPage, go, makeAccount, newPhone, tap, top } from './person'

const SERVER = 'https://phone.test'

/** The headers that the README asks each server to allow. */
const allowed = [
  {
    path: /^\/api\//,
    headers: 'Content-Type, Token, ClientUserIp, VersionNumber, MobilePhoneModel, MobileSystemModel, GeTuiCid',
  },
  { path: /^\/trip-api\//, headers: 'Content-Type, Authorization' },
  { path: /^\/(map|cityjson)/, headers: '' },
]

/**
 * Lets the local services answer at an address of their own, where a browser asks first whether this page may call
 * them. Resolves with what they send as text messages.
 */
async function serveElsewhere(page: Page, address: string) {
  const messages: string[] = []
  const line = await page.context().newCDPSession(page)
  line.on('Fetch.requestPaused', async ({ requestId, request }) => {
    const { pathname } = new URL(request.url)
    const rule = allowed.find(({ path }) => path.test(pathname))
    const responseHeaders = rule
      ? [
          { name: 'access-control-allow-origin', value: address },
          { name: 'access-control-allow-headers', value: rule.headers },
        ]
      : []
    if (request.method === 'OPTIONS')
      return line.send('Fetch.fulfillRequest', { requestId, responseCode: 204, responseHeaders })
    const { method, headers, postData: data } = request
    const answer = await page.request.fetch(request.url.replace(SERVER, address), { method, headers, data })
    messages.push(decodeURIComponent(answer.headers()['x-text-message'] ?? ''))
    responseHeaders.push({ name: 'content-type', value: answer.headers()['content-type'] })
    const body = (await answer.body()).toString('base64')
    await line.send('Fetch.fulfillRequest', { requestId, responseCode: answer.status(), responseHeaders, body })
  })
  await line.send('Fetch.enable', { patterns: [{ urlPattern: `${SERVER}/*` }] })
  return messages
}

test('in a browser the app orders from servers that stand elsewhere, out of a folder of its own', async ({
  page,
  baseURL,
}) => {
  const messages = await serveElsewhere(page, baseURL!)
  const faults: string[] = []
  page.on('console', message => {
    // the line for news leads nowhere here
    if (message.type() === 'error' && !message.text().includes('wss:')) faults.push(message.text())
  })
  const phone = newPhone()
  const { Token } = await makeAccount(page, phone)
  const place = { provinceCode: '440000', cityCode: '440300', areaCode: '440305', address: '科技园1号' }
  await page.request.post('/api/AddressBase/AddDeliveryAddress', {
    headers: { Token },
    data: { receiver: '小明', mobilePhone: phone, ...place },
  })

  await page.addInitScript(() => localStorage.setItem('launchFlag', 'true'))
  await page.goto('/phone/')
  await agree(page, '是否前往登录')
  await top(page).getByLabel('手机号').fill(phone)
  await tap(page, '获取验证码')
  const code = () => /验证码 (\d{6})/.exec(messages.join())?.[1] ?? ''
  await expect.poll(code).toBeTruthy()
  await top(page).getByLabel('验证码').fill(code())
  await top(page).getByRole('checkbox').click()
  await expect(top(page).getByText('其他登录方式')).toHaveCount(0)
  await tap(page, '确认登录')
  await expect(page.getByRole('navigation').getByText('首页')).toBeVisible()

  await go(page, 'pages/goodsDetail/goodsDetail?productId=p6')
  await tap(page, '立即购买')
  await page.getByRole('dialog', { name: '选择规格' }).getByRole('button', { name: '立即购买' }).click()
  await tap(page, '提交订单')
  await page.getByRole('button', { name: '狠心拒绝' }).click()
  await expect(top(page).getByRole('radio')).toHaveText(['余额支付 (剩余￥0)', '支付宝网页支付'])
  expect(faults).toEqual([])
})

test('a start whose files a release has replaced tries again by itself, then when it is told to', async ({ page }) => {
  let starts = 0
  page.on('domcontentloaded', () => starts++)
  const files = '**/assets/main-*.js'
  await page.route(files, route => route.fulfill({ status: 404 }))
  await page.addInitScript(() => localStorage.setItem('launchFlag', 'true'))
  await page.goto('/#/pages/login/login')
  const button = page.getByRole('link', { name: '重新加载' })
  await expect(button).toBeVisible()
  expect(starts).toBe(2)

  await page.unroute(files)
  await button.click()
  await expectPage(page, 'pages/login/login')
})
