import { expect, type Page, test } from '@playwright/test'
import { agree, ask, go, logIn, loseAnswer, newPhone, open, readCode, refuse, reopen, signIn, tap, top } from './person'

const goBack = (page: Page) => tap(page, '返回')

async function closeResult(page: Page, header: string, text = '') {
  const dialog = page.getByRole('alertdialog', { name: header })
  await expect(dialog).toContainText(text)
  await dialog.getByRole('button').click()
  await expect(dialog).toBeHidden()
}

/** Opens the settings and one of their entries. */
async function openSetting(page: Page, entry: string) {
  await open(page, 'pages/pageTab/min')
  await tap(page, '设置')
  await top(page).getByText(entry, { exact: true }).click()
}

async function askCode(page: Page) {
  await tap(page, '获取验证码')
  await expect(top(page).getByRole('button', { name: /^\d{2,}s$/ })).toBeVisible()
  await top(page)
    .getByRole('textbox', { name: '验证码' })
    .fill(await readCode(page))
}

/** Signs in somebody who has an account already. */
async function signInAgain(page: Page, phone: string) {
  await logIn(page, phone)
  await expect(page.locator('main[data-page="pages/login/login"]')).toHaveCount(0)
}

/** Only who knows the password that the server has can change it. */
async function changePayPassword(page: Page, from: string, to: string) {
  await top(page).getByText('修改支付密码').click()
  await top(page).getByLabel('输入原始密码').fill(from)
  await top(page).getByLabel('请输入新密码').fill(to)
  await top(page).getByLabel('请确认新密码').fill(to)
  await tap(page, '确认修改')
}

test('a pay password is set, changed and recovered', async ({ page }) => {
  await signIn(page)
  await openSetting(page, '支付设置')
  await top(page).getByText('未设置').click()

  await top(page).getByLabel('输入支付密码').fill('123456')
  await tap(page, '确定')
  await closeResult(page, '密码设置失败', '两次输入密码不匹配')
  await top(page).getByLabel('确认支付密码').fill('123456')
  await tap(page, '确定')
  await closeResult(page, '密码设置成功')
  await expect(top(page).getByText('已设置')).toBeVisible()

  await changePayPassword(page, '999999', '654321')
  await closeResult(page, '密码设置失败', '支付密码错误')
  // what was typed is still there
  await top(page).getByLabel('输入原始密码').fill('123456')
  await tap(page, '确认修改')
  await closeResult(page, '密码修改成功')
  await changePayPassword(page, '654321', '778899')
  await closeResult(page, '密码修改成功')

  await top(page).getByText('忘记支付密码').click()
  await askCode(page)
  await top(page).getByLabel('请输入新密码').fill('112233')
  await top(page).getByLabel('请确认新密码').fill('112233')
  await tap(page, '确认')
  await closeResult(page, '密码修改成功')
  await changePayPassword(page, '112233', '445566')
  await closeResult(page, '密码修改成功')
})

test('an account moves to another phone number, and to the next person on the phone nothing is left', async ({
  page,
}) => {
  // the phone's address is asked for until there is one
  await page.route('**/cityjson*', route => route.fulfill({ body: 'busy' }), { times: 1 })
  const before = await signIn(page, newPhone(), '陈小满')
  const after = newPhone()
  await openSetting(page, '更换手机号')
  await tap(page, '修改手机号')
  await askCode(page)
  // an answer takes nobody along who has gone back meanwhile
  const check = '**/User/UserUsedPhoneVerify'
  await page.route(check, route => page.goBack().then(() => route.continue()), { times: 1 })
  const answered = page.waitForResponse(check)
  await tap(page, '确认提交')
  await (await answered).finished()

  await tap(page, '修改手机号')
  await askCode(page)
  await tap(page, '确认提交')
  await top(page).getByLabel('新手机号').fill(after)
  await askCode(page)
  const code = top(page).getByRole('textbox', { name: '验证码' })
  const digits = await code.inputValue()
  await code.fill(digits === '000000' ? '111111' : '000000')
  await tap(page, '确认修改')
  await closeResult(page, '手机号绑定失败')
  expect(await ask(page, 'User/GetUserPhone')).toEqual({ UserPhone: before })
  await code.fill(digits)
  await tap(page, '确认修改')
  await closeResult(page, '手机号绑定成功')
  await expect(top(page).getByText(after.slice(-4))).toBeVisible()
  await goBack(page)

  await refuse(page, '**/Login/Logout', '暂时无法退出')
  await tap(page, '退出账号')
  await agree(page, '你确定要退出账号吗')
  await expect(page.getByText('暂时无法退出')).toBeVisible()
  await tap(page, '退出账号')
  await agree(page, '你确定要退出账号吗')
  await expect(top(page).getByText('欢迎登录朔贝乐')).toBeVisible()
  const left = await page.evaluate(() => Object.keys(localStorage).sort())
  expect(left).toEqual([
    'ClientUserIp',
    'MobilePhoneModel',
    'MobileSystemModel',
    'VersionNumber',
    'isCheck',
    'launchFlag',
    'serveFlag',
  ])
  await page.goBack()
  await expect(top(page).getByText('登录/注册')).toBeVisible()
  await expect(page.locator('body')).not.toContainText('陈小满')
  // who would rather not sign in is back where he was
  await tap(page, '签到')
  await expect(top(page).getByText('欢迎登录朔贝乐')).toBeVisible()
  await page.goBack()
  await expect(top(page).getByText('登录/注册')).toBeVisible()

  await top(page).getByText('登录/注册').click()
  // the code is used up by a login whose response gets lost, and another one comes at once
  await loseAnswer(page, '**/Login/PhoneLogin')
  await logIn(page, after)
  await agree(page, '网络错误')
  await signInAgain(page, after)
  await expect(top(page).getByText('陈小满')).toBeVisible()
  // what he has shared still names him
  const userPhone = Buffer.from(before).toString('base64')
  const sharer = await page.request.post('/api/User/GetNameOrPictureByPhone', { data: { userPhone } })
  expect((await sharer.json()).Data.UserName).toBe('陈小满')

  await openSetting(page, '注销账号')
  await refuse(page, '**/Login/Logout', '您有未完成的订单')
  await tap(page, '注销账号')
  await agree(page, '您确定要注销该账号吗')
  await expect(page.getByText('您有未完成的订单')).toBeVisible()
  expect(await ask(page, 'User/GetUserPhone')).toEqual({ UserPhone: after })
  await tap(page, '注销账号')
  await agree(page, '您确定要注销该账号吗')
  await expect(top(page).getByText('欢迎登录朔贝乐')).toBeVisible()
})

test('a store owner passes the security check before binding an account', async ({ page }) => {
  await open(page, 'pages/login/login')
  await signInAgain(page, '13800000001')
  const account = newPhone()
  const check = page.getByRole('dialog', { name: '安全验证' })
  await openSetting(page, '账号绑定')
  await top(page).getByText('支付宝').click()
  await check.getByPlaceholder('请输入身份证号').fill('4403')
  // he looks something up in another app
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await page.waitForTimeout(300)
  await expect(check.getByPlaceholder('请输入身份证号')).toHaveValue('4403')

  // the address leads past the list that asks for the check
  await reopen(page, 'navPage/userInfo/binding?ids=1&username=')
  await tap(page, '绑定支付宝')
  await askCode(page)
  await check.getByPlaceholder('请输入身份证号').fill('440301199001010000')
  await check.getByText('完成').click()
  await expect(page.getByText('身份证号与申请店铺时不一致')).toBeVisible()
  await check.getByPlaceholder('请输入身份证号').fill('440301198506121233')
  await check.getByText('完成').click()
  await page.getByPlaceholder('账号名').fill(account)
  await page.getByRole('button', { name: '同意授权' }).click()
  await expect(top(page).getByText('已绑定支付宝账号')).toBeVisible()
  const stored = { WechatUserName: '陈掌柜', AlipayUserName: account }
  expect(await ask(page, 'BindWechatOrAlipay/IfBindWechatOrAlipay', {})).toMatchObject(stored)
})

test('an outside page runs apart from the app, and a script is no page', async ({ page, baseURL }) => {
  await signIn(page)
  await open(page, `navPage/codePage/webview?viewUrl=${encodeURIComponent('javascript:parent.document.title="taken"')}`)
  await expect(top(page).getByLabel('关闭')).toBeVisible()
  await expect(page.locator('iframe')).toHaveCount(0)

  const outside = 'https://shuobeile.com.account.safety.and.payment.outside.example/'
  await page.route(`${outside}**`, route =>
    route.fulfill({
      contentType: 'text/html',
      body: `<p id="told"></p><a href="/next">next</a><script>
        let told = ''
        try { told = parent.localStorage.getItem('Token') } catch { told = 'kept out' }
        document.getElementById('told').textContent = told
        try { top.location = '${outside}taken' } catch {}
        parent.postMessage({ replacePage: 'shopPage/order/payment', query: {} }, '*')
      </script>`,
    }),
  )
  await open(page, `navPage/codePage/webview?viewUrl=${encodeURIComponent(outside)}`)
  const frame = page.frameLocator('iframe')
  await expect(frame.locator('#told')).toHaveText('kept out')
  await frame.getByText('next').click()
  await expect(frame.locator('#told')).toHaveText('kept out')
  expect(page.url()).toContain(`${baseURL}/#/navPage/codePage/webview`)
  // the end of the host, which tells whose it is, is never cut off
  const cutOff = await top(page)
    .getByRole('heading', { name: /outside\.example$/ })
    .evaluate(title => {
      const words = document.createRange()
      words.selectNodeContents(title)
      return words.getBoundingClientRect().right - title.getBoundingClientRect().right
    })
  expect(cutOff).toBeLessThan(1)

  // the site's own steps are not walked back
  await tap(page, '返回')
  await expect(page.locator('iframe')).toHaveCount(0)
  await tap(page, '关闭')
  await expect(page.getByRole('navigation').getByText('首页')).toBeVisible()

  // a new version comes over a safe line or not at all
  const Data = { IsUpdate: true, UpdateType: 2, DownloadUrl: 'http://outside.example/new.apk' }
  await page.route('**/GetAppVersion', route => route.fulfill({ json: { ErrorCode: 200, Data, Msg: '' } }))
  await go(page, 'navPage/userInfo/regard')
  await top(page).getByText('版本更新').click()
  await expect(page.getByText('安装失败')).toBeVisible()
})
