import { expect, type Page, test } from '@playwright/test'
import {
  agree,
  expectPage,
  go,
  holdCalls,
  loseAnswer,
  makeAccount,
  newPhone,
  open,
  readCode,
  scanText,
  signIn,
  tap,
  top,
} from './person'
import { test as phoneTest } from './phone/phone'
import { enterAsRider } from './rider'

/** Fills in a phone number and the code that arrives there. */
async function provePhone(page: Page, phone: string) {
  const part = page.getByRole('dialog', { name: '验证手机号' }).or(top(page)).last()
  // as a phone fills it in by itself
  await part.getByLabel('手机号').fill(`+86 ${phone}`)
  await part.getByRole('button', { name: '获取验证码' }).click()
  await part.getByLabel('验证码').fill(await readCode(page))
}

/** Only the rider's own token opens his record. */
async function expectRider(page: Page, name: string) {
  await go(page, 'navPage/tripPage/settlementSet')
  await expectPage(page, 'navPage/tripPage/settlementSet')
  await expect(top(page).getByText(`昵称：${name}`)).toBeVisible()
}

test('whoever signs in as another rider is that one everywhere, and nobody becomes one by accident', async ({
  page,
}) => {
  const phone = await signIn(page)
  await expectRider(page, '小明')
  const toSignIn = async (who: string) => {
    await go(page, 'navPage/tripPage/phoneLogin')
    await expectPage(page, 'navPage/tripPage/phoneLogin')
    await provePhone(page, who)
  }

  // an answer that comes after he has left is for nobody
  await toSignIn((await makeAccount(page, newPhone(), '小红')).phone)
  const release = await holdCalls(page, '**/userLoginAppByPhone')
  const answered = page.waitForResponse('**/userLoginAppByPhone')
  await tap(page, '登录')
  await page.getByRole('button', { name: '返回' }).last().click()
  release()
  await answered
  await expectRider(page, '小明')

  await toSignIn('13800000003')
  await tap(page, '登录')
  const roles = page.getByRole('alertdialog', { name: '身份选择' })
  await expect(roles).toBeVisible()
  await page.goBack()
  await expect(roles).toBeHidden()
  await expectRider(page, '小明')

  await toSignIn('13800000003')
  await tap(page, '登录')
  await roles.getByRole('button', { name: '我是团长' }).click()
  await expectPage(page, 'navPage/tripPage/mine')
  await expectRider(page, '团购默认昵称')
  await go(page, 'pages/pageTab/home')
  await top(page).getByText('出行官网').dispatchEvent('click')
  await page.getByRole('button', { name: '同意', exact: true }).click()
  await expectPage(page, 'navPage/H5_trip/webView')
  await expect(page.frameLocator('iframe').getByText('团购默认昵称，欢迎回来')).toBeVisible()
  await page.reload()
  await expectRider(page, '团购默认昵称')

  // a group without anybody behind it is no rider
  const nobody = { success: false, msg: '查询不到该用户！' }
  await page.route('**/MemberGroup/real', route => route.fulfill({ json: nobody }))
  await go(page, 'navPage/tripPage/mine')
  await expect(page.getByText(nobody.msg)).toBeVisible()
  await expectPage(page, 'navPage/tripPage/mine')
  await expect(page.getByText(nobody.msg)).toBeHidden()
  await go(page, 'trip/pages/mine/mine')
  await expectPage(page, 'navPage/tripPage/phoneLogin')
  expect(await page.getByText(nobody.msg).count()).toBe(0)

  await toSignIn(phone)
  await tap(page, '登录')
  await expectPage(page, 'navPage/tripPage/index')
  await expectRider(page, '小明')
})

test('a rider who is new there signs in by WeChat, and has his phone bound', async ({ page }) => {
  await signIn(page)
  await go(page, 'navPage/tripPage/phoneLogin')
  await expectPage(page, 'navPage/tripPage/phoneLogin')
  const phone = newPhone()
  await provePhone(page, phone)
  await tap(page, '登录')
  await expectPage(page, 'navPage/tripPage/auth')
  const name = newPhone()
  await page.getByPlaceholder('账号名').fill(name)
  await page.getByRole('button', { name: '同意授权' }).click()
  await expect(top(page).getByText(name)).toBeVisible()
  await tap(page, '微信授权登录')
  await provePhone(page, phone)
  await page.getByRole('button', { name: '确 认 绑 定' }).click()
  await expectPage(page, 'navPage/tripPage/mine')
  await expectRider(page, `用户${phone.slice(-4)}`)
  await expect(top(page).getByText('已绑定')).toBeVisible()
})

test('a rider pays in at his shop what he sees, and has it paid out, each once', async ({ page }) => {
  const { ask } = await enterAsRider(page, 0)
  const sent: string[] = []
  page.on('request', call => void sent.push(`${new URL(call.url()).pathname}?${call.postData()}`))
  const calls = (path: string) => sent.filter(call => call.startsWith(`/trip-api${path}?`))

  await go(page, 'navPage/tripPage/index')
  await expectPage(page, 'navPage/tripPage/index')
  await tap(page, '扫一扫')
  await scanText(page, 'https://a.cn/r?userId=7&shopId=1005')
  await expectPage(page, 'navPage/tripPage/shop')
  await go(page, 'navPage/tripPage/walletService')
  await expectPage(page, 'navPage/tripPage/walletService')
  await tap(page, '自助充值')
  await expect(top(page).getByRole('radio', { name: '500元' })).toBeChecked()
  await top(page).getByRole('tab', { name: '电池续费', exact: true }).click()
  await top(page).getByRole('button', { name: '微 信' }).click({ force: true })
  await expect(page.getByText('请选择合适的金额')).toBeVisible()
  await top(page).getByRole('radio', { name: '139元' }).click()
  // nobody knows what became of the first try, but he does
  await tap(page, '微 信')
  await expect(page.getByRole('dialog', { name: '微信支付' })).toBeVisible()
  await page.reload()
  await go(page, 'navPage/tripPage/walletService')
  await tap(page, '自助充值')
  await top(page).getByRole('tab', { name: '电池续费', exact: true }).click()
  await top(page).getByRole('radio', { name: '139元' }).click()
  await tap(page, '微 信')
  await page.getByRole('button', { name: '再付一次' }).click()
  await page.getByRole('button', { name: '取消' }).click()
  await expect(page.getByText('取消支付或支付发生错误')).toBeVisible()
  await loseAnswer(page, '**/pay/settle')
  await tap(page, '微 信')
  await page.getByRole('button', { name: '确认付款' }).click()
  await agree(page, '请确认微信支付是否已完成')
  await expectPage(page, 'navPage/tripPage/rechargeRecord')
  await expect(top(page).getByRole('listitem').first()).toHaveText(/^余额充值 微信.*￥139/)
  expect(calls('/Recharge')).toEqual(Array(3).fill(expect.stringMatching(/payment=139&.*mshop=1005&rtype=0/)))
  await expect.poll(() => calls('/MemberUser/userBindShop')).toEqual([expect.stringContaining('shopId=1005')])

  await tap(page, '返回')
  await tap(page, '返回')
  await expect(top(page).getByText('可提现余额').locator('..')).toHaveText('可提现余额139.00')
  await tap(page, '申请提现')
  const amount = top(page).getByLabel('提现金额')
  await amount.fill('20.5')
  await tap(page, '提现到微信零钱')
  await expect(page.getByText('请输入大于10的整数', { exact: true })).toBeVisible()
  await amount.fill('5')
  await tap(page, '提现到微信零钱')
  await expect(page.getByText('提现金额只能是大于10的整数', { exact: true })).toBeVisible()
  await amount.fill('20')
  await tap(page, '提现到微信零钱')
  await agree(page, '您已成功发起提现')
  await expectPage(page, 'navPage/tripPage/mine')
  expect(calls('/UserTransfer')).toEqual(['/trip-api/UserTransfer?money=5', '/trip-api/UserTransfer?money=20'])
  await open(page, 'navPage/tripPage/withdrawalsRecord')
  await expect(top(page).getByText('提现：￥20')).toBeVisible()
  await expect(top(page).getByRole('listitem')).toHaveText(/^余额提现 微信.*￥20发起提现$/)

  await open(page, 'navPage/tripPage/settlementSet')
  await tap(page, /支付宝结算账号/)
  await page.getByPlaceholder('请输入账号').fill('13812345678')
  await page.getByRole('button', { name: '确定' }).click()
  await expect(top(page).getByText('账号：138****5678')).toBeVisible()
  expect(await ask('/MemberUser/getUserById')).toMatchObject({ wallet: 119, openidZfb: '13812345678' })
})

phoneTest('on a phone the app itself knows to which WeChat account its user belongs', async ({ page, phone }) => {
  await signIn(page)
  await phone.open('navPage/tripPage/auth')
  await tap(page, '微信授权登录')
  await agree(page, '当前账户未绑定微信')
  await expectPage(page, 'navPage/userInfo/bind')
  const Token = await page.evaluate(() => JSON.parse(localStorage.getItem('Token')!))
  const data = { code: `wechat:${newPhone()}` }
  await page.request.post('/api/BindWechatOrAlipay/BindWechatAccount', { headers: { Token }, data })
  await tap(page, '返回')
  await tap(page, '微信授权登录')
  await expectPage(page, 'navPage/tripPage/mine')
})
