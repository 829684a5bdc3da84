import { expect, type Page, test } from '@playwright/test'
import {
  agree,
  ask,
  enter,
  expectPage,
  go,
  holdCalls,
  loseCall,
  makeAccount,
  newPhone,
  pixel,
  signIn,
  top,
} from './person'

const button = (page: Page, name: string) => top(page).getByRole('button', { name, exact: true })
const say = async (page: Page, text: string) => {
  await top(page).getByPlaceholder('输入聊天内容').fill(text)
  await button(page, '发送').click()
}

test('a shop is asked about a product, and what got lost on the way is told and sent again', async ({ page }) => {
  let isCut = true
  /** What the line breaks after. */
  let last = ''
  const lines: { close: () => unknown }[] = []
  await page.routeWebSocket('**/chat', line => {
    if (isCut) return void line.close()
    const server = line.connectToServer()
    line.onMessage(call => {
      server.send(call)
      if (last && call.includes(last)) void line.close()
    })
    lines.push(line)
  })
  await signIn(page)
  await go(page, 'pages/pageTab/chat')
  await expect(top(page).getByText('消息暂时连接不上，请重试')).toBeVisible()
  await go(page, 'pages/goodsDetail/goodsDetail?productId=p6')
  await button(page, '客服').click()
  await expect(page.getByText('客服暂时连接不上，请稍后再试')).toBeVisible()
  isCut = false
  await agree(page, '客服暂时连接不上')
  await button(page, '发送商品').click()
  await expect(top(page).getByRole('link').getByText('静音无线鼠标')).toBeVisible()
  await expect(top(page).getByText('亲，这款有现货')).toBeVisible()

  await say(page, '看 www.a.cn')
  await expect(page.getByText('禁止发送链接类消息')).toBeVisible()
  const words = '<b>什么时候发货？</b>'
  isCut = true
  await page.route('**/IM/SendMsgText', route => route.abort())
  for (const line of lines) line.close()
  await say(page, words)
  const failed = top(page).getByText('发送失败，点击重发')
  const answers = top(page).getByText('亲，现货商品48小时内发出')
  await failed.click()
  await expect(failed).toBeVisible()
  isCut = false
  await page.unroute('**/IM/SendMsgText')
  // the app's own server takes it before the chat is back
  await failed.click()
  await expect(answers).toBeVisible()
  await expect(top(page).getByText(words)).toHaveCount(1)
  // what has arrived without a response isn't sent again
  last = '今天能发货吗？'
  await say(page, last)
  await failed.click()
  await expect(answers).toHaveCount(2)
  await expect(failed).toBeHidden()

  await page.goBack()
  await go(page, 'pages/pageTab/chat')
  const row = top(page).getByRole('button', { name: '(朔贝数码旗舰店客服）' })
  await expect(row).toContainText('亲，现货商品')
  await expect(row).toHaveText(/^\D*\(朔贝/)
  // later on the app knows no more of the shop than the list tells
  await page.reload()
  await row.click()
  for (const said of [words, last]) await expect(top(page).getByText(said)).toHaveCount(1)
  async function complain() {
    await button(page, '更多').first().click()
    await page.getByRole('button', { name: '投诉' }).click()
    await expectPage(page, 'shopPage/complaintSuggestions/complaint')
    await top(page).getByPlaceholder('问题类型').click()
    await page.getByRole('radio', { name: '售卖假货' }).click()
    await top(page).getByPlaceholder('请描述您的问题~').fill('鼠标不是静音的')
    const complaint = page.waitForRequest('**/AddComplaint')
    await button(page, '提交').click()
    return complaint
  }
  // he goes back before he hears of the first one
  const release = await holdCalls(page, '**/AddComplaint')
  await complain()
  await page.goBack()
  const complaint = complain()
  await agree(page, '上次提交没有收到结果')
  release()
  // it names the keeper of the shop
  const { UserSig } = await ask(page, 'Product/QueryProductInfo', { productId: 'p6' })
  const [{ UserId }] = await ask(page, 'IM/GetUserList', { userIdList: [UserSig] })
  expect((await complaint).postDataJSON()).toMatchObject({ ComplaintType: '1', ChatUserId: String(UserId) })
  await expect(page.getByRole('alertdialog')).toContainText('您的投诉建议已提交成功')
})

test('a long chat is read back to its beginning without losing the place, and a person is blocked until he is written to', async ({
  page,
  browser,
}) => {
  let breakLine: () => unknown = () => {}
  await page.routeWebSocket('**/chat', line => {
    line.connectToServer()
    breakLine = () => line.close()
  })
  const writer = await makeAccount(page, newPhone(), '话多的人')
  await signIn(page)
  const me = JSON.parse(await page.evaluate(() => JSON.parse(localStorage.getItem('userInfo')!))).userId
  const write = (msg: string) => ask(page, 'IM/SendMsgText', { receiveUserID: me, msg }, writer.Token)
  await page.getByRole('navigation').getByText('消息').click()
  await top(page).getByRole('tab', { name: '私信' }).click()
  await expect(top(page).getByText('暂无私信～')).toBeVisible()
  // the chat brings a stranger's first word before the server knows him
  await page.route('**/IM/GetUserList', route => route.fulfill({ json: { ErrorCode: 200, Data: [] } }), { times: 1 })
  for (let line = 1; line <= 50; line++) await write(`第${line}句`)
  await top(page).getByRole('button', { name: '话多的人' }).click()
  await expect(top(page).getByText('第50句')).toBeInViewport()
  const lines = top(page).getByText(/^第\d+句$/)
  const said = (line: number) => top(page).getByText(`第${line}句`, { exact: true })
  for (const [first, earlier] of [
    [36, 21],
    [21, 6],
    [6, 1],
  ]) {
    const place = async () => (await said(first).boundingBox())!.y
    await said(first).scrollIntoViewIfNeeded()
    const before = await place()
    await expect(said(earlier)).toHaveCount(1)
    expect(Math.abs((await place()) - before)).toBeLessThan(2)
  }
  const read = await lines.allTextContents()
  expect(read).toEqual(read.map((_, line) => `第${line + 1}句`))

  // a word that comes in leaves the reader where he is, also when the line was broken meanwhile
  await said(35).scrollIntoViewIfNeeded()
  await breakLine()
  await write('在吗？')
  await expect(top(page).getByText('在吗？')).toHaveCount(1)
  await expect(top(page).getByText('在吗？')).not.toBeInViewport()

  await button(page, '更多').first().click()
  await top(page).getByText('加入黑名单').click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('加入黑名单成功')).toBeVisible()
  await expect(lines).toHaveCount(0)
  await page.goBack()
  await write('你怎么不说话')
  await expect(top(page).getByText('暂无私信～')).toBeVisible()
  await top(page).getByRole('tab', { name: '消息' }).click()
  await expect(top(page).getByRole('tab', { name: '私信' })).toHaveText('私信')

  const [{ UserId }] = await ask(page, 'IM/GetUser', { phoneList: [writer.phone] })
  await go(page, `shopPage/message/addfriendCode?userId=${UserId}`)
  await button(page, '私信').click()
  await expect(top(page).getByText('对方在黑名单里')).toBeVisible()
  await say(page, '算了')
  await expect(top(page).getByText('你怎么不说话')).toBeVisible()

  const other = await browser.newPage()
  await enter(other, writer)
  await other.getByRole('navigation').getByText('消息').click()
  await top(other).getByRole('tab', { name: '私信' }).click()
  await top(other).getByRole('button', { name: '小明' }).click()
  await expect(top(other).getByText('算了')).toBeVisible()
  await button(page, '更多').last().click()
  const chooser = page.waitForEvent('filechooser')
  await button(page, '图片').click()
  await loseCall(page, '**/files/')
  await (await chooser).setFiles({ name: 'no.png', mimeType: 'image/png', buffer: pixel })
  await agree(page, '发送失败')
  const picture = top(other).getByRole('button', { name: '查看图片' }).locator('img')
  await expect.poll(() => picture.evaluate(img => (img as HTMLImageElement).naturalWidth)).toBe(1)
  await other.close()

  // a chat that is deleted is gone, and no other
  const stranger = await makeAccount(page, newPhone(), '卖保险的')
  await ask(page, 'IM/SendMsgText', { receiveUserID: me, msg: '需要保险吗' }, stranger.Token)
  await go(page, 'pages/pageTab/chat')
  await top(page).getByRole('tab', { name: '私信' }).click()
  await expect(top(page).getByRole('tabpanel').getByText('需要保险吗')).toBeVisible()
  const row = top(page).locator('.van-swipe-cell').filter({ hasText: '卖保险的' })
  await row.getByRole('button', { name: '删除' }).dispatchEvent('click')
  await agree(page, '你确定要删除该聊天吗')
  await expect(top(page).getByRole('tabpanel')).not.toContainText('卖保险的')
  await expect(top(page).getByRole('tabpanel')).toContainText('话多的人')
})
