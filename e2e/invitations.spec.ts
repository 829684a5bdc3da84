import { devices, expect, type Page, test } from '@playwright/test'
import { agree, ask, expectPage, go, loseAnswer, loseCall, newPhone, open, readCode, signIn, tap, top } from './person'

const field = (page: Page, placeholder: string) => top(page).getByPlaceholder(placeholder)

test('a friend follows an invitation in a plain browser, and is counted', async ({ page, browser }) => {
  await signIn(page)
  await open(page, 'pages/pageTab/min')
  await tap(page, '邀请好礼')
  await expect(top(page).getByRole('heading', { name: '已邀请' })).toHaveText('已邀请0人')
  await tap(page, '分享给好友')
  await page.getByRole('button', { name: '微信好友' }).click()
  const sheet = page.getByRole('dialog', { name: '分享到微信好友' })
  const link = /http\S+/.exec(await sheet.innerText())![0]
  await sheet.getByRole('button', { name: '发送' }).click()

  const friend = await (await browser.newContext(devices['iPhone 13'])).newPage()
  await friend.goto(link)
  const claim = async (phone: string) => {
    await field(friend, '输入手机号领取').fill(phone)
    await tap(friend, '立即领取')
  }
  await claim('15412345678')
  await expect(friend.getByRole('status')).toHaveText('请输入正确的手机号')
  await claim('+86 138 0000 0000')
  await expect(friend.getByRole('status')).toContainText('已是朔贝乐用户')
  await expectPage(friend, 'navPage/codePage/download')
  // the page asks for two app markets as it opens, and has to ask again
  for (const path of Array<string>(2).fill('**/AppVersion/GetAppVersion')) await loseCall(friend, path)
  await claim(newPhone())
  await expectPage(friend, 'navPage/codePage/upapply')
  await tap(friend, 'APP下载')
  await friend.waitForURL('**/download?app=shuobei')

  await go(page, 'navPage/minPage/sign')
  await expectPage(page, 'navPage/minPage/sign')
  await page.goBack()
  await expect(top(page).getByRole('heading', { name: '已邀请' })).toHaveText('已邀请1人')
  await page.reload()
  await expectPage(page, 'navPage/codePage/qRcode')
  // nothing lies under it any more
  await tap(page, '返回')
  await expectPage(page, 'pages/pageTab/min')
})

test("a poster's code leads strangers to a form, one after the other, and never to a login", async ({ page }) => {
  const codes = await (await page.request.get('/services/codes')).text()
  const inviter = /recommend\?PUserID=(\d+)/.exec(codes)![1]
  const { Token } = await ask(page, 'Login/WechatLogin', { code: 'wechat:小明爱生活' }, '')
  const guests = async () => {
    const { InvitedUsers } = await ask(page, 'InviteUsersGiveMember/GetInviteUsersGiveMember', {}, Token)
    return InvitedUsers
  }
  const before = await guests()
  await open(page, `shopPage/order/membercard?scanFrom=1&PUserID=${inviter}`)
  await expectPage(page, 'navPage/codePage/recommend')
  await expect(top(page).getByRole('button', { name: '返回' })).toBeHidden()

  await field(page, '请输入昵称').fill('小…')
  await field(page, '请输入手机号').fill('194 0000 0000')
  await tap(page, '获取验证码')
  await expect(top(page).getByText('昵称不能输入特殊字符')).toBeVisible()
  await expect(top(page).getByText('输入正确格式的手机号')).toBeVisible()

  async function fillIn(name: string) {
    await field(page, '请输入昵称').fill(name)
    await field(page, '请输入手机号').fill(newPhone())
    await tap(page, '获取验证码')
    await field(page, '请输入验证码').fill(await readCode(page))
  }
  async function send() {
    const sent = page.waitForRequest('**/InviteUser/Invite')
    await tap(page, '提交')
    return (await sent).postDataJSON()
  }
  const isSent = () => expect(top(page).getByText('恭喜您，信息提交成功~')).toBeVisible()

  await fillIn('小红')
  const refusal = { ErrorCode: 403, Data: null, Msg: '请稍后再试' }
  await page.route('**/InviteUser/Invite', route => route.fulfill({ json: refusal }), { times: 1 })
  await send()
  await expect(page.getByRole('status')).toHaveText('请稍后再试')
  expect(await send()).toMatchObject({ InviteCode: inviter, InviteName: '小红', InviteGender: 1 })
  await isSent()
  await tap(page, '返回')

  await fillIn('小蓝')
  await top(page).getByRole('radio', { name: '女' }).click()
  await loseAnswer(page, '**/InviteUser/Invite')
  await send()
  await agree(page, '网络错误，请重试')
  expect(await send()).toMatchObject({ InviteCode: inviter, InviteName: '小蓝', InviteGender: 2 })
  await isSent()
  expect(await guests()).toBe(before + 2)
})
