import { expect, type Page, test } from '@playwright/test'
import { ask, expectPage, go, loseAnswer, makeAccount, newPhone, open, signIn, tap, top } from './person'

const find = (page: Page, phone: string) => top(page).getByPlaceholder('请输入对方手机号').fill(phone)
const row = (page: Page, text: string) => top(page).getByRole('listitem').filter({ hasText: text })
const form = (page: Page) => page.getByRole('dialog', { name: '好友申请' })

test('people become friends by a request, by a number and out of the address book', async ({ page }) => {
  const { Token } = await makeAccount(page, newPhone(), '小红')
  const phone = await signIn(page)
  await open(page, 'shopPage/message/book')
  await expect(top(page).getByText('暂无好友～')).toBeVisible()

  // somebody gets in touch while the book is open
  const [{ UserId: friendId }] = await ask(page, 'IM/GetUser', { phoneList: [phone] })
  await ask(page, 'IM/AddFriend', { friendId, instructions: '骑行群的小红', note: '' }, Token)
  const stranger = await makeAccount(page, newPhone(), '卖保险的')
  await ask(page, 'IM/AddFriend', { friendId, instructions: '需要保险吗', note: '' }, stranger.Token)
  const newFriends = top(page).getByRole('button', { name: '新朋友' })
  await expect(newFriends.locator('.van-badge')).toBeVisible()
  await newFriends.click()
  await row(page, '骑行群的小红').getByRole('button', { name: '添加' }).click()
  await form(page).getByLabel('设置备注').fill('骑行小红')
  // the answer gets lost, they are friends all the same
  await loseAnswer(page, '**/AddFriendList')
  await form(page).getByRole('button', { name: '发送' }).click()
  await expect(row(page, '小红')).toContainText('已通过')
  expect(await ask(page, 'IM/GetFriendList', { betweenCode: 2 }, Token)).toMatchObject([{ UserId: friendId }])
  await tap(page, '返回')
  await expect(row(page, '骑行小红')).toBeVisible()

  await tap(page, '添加')
  await find(page, '12345678901')
  await tap(page, '搜索')
  await expect(page.getByText('请输入正确格式的手机号')).toBeVisible()
  await find(page, newPhone())
  await tap(page, '搜索')
  await expect(top(page).getByText('账号不存在~')).toBeVisible()
  await find(page, '13800000012')
  await tap(page, '搜索')
  const greeting = form(page).getByPlaceholder('申请说明')
  await row(page, '苏念').getByRole('button', { name: '加好友' }).click()
  await greeting.fill('你好')
  await form(page).getByRole('button', { name: '取消' }).click()
  await row(page, '苏念').getByRole('button', { name: '加好友' }).click()
  await expect(greeting).toHaveValue('我是小明')
  await form(page).getByRole('button', { name: '发送' }).click()
  await expect(row(page, '苏念')).toContainText('已添加')

  await tap(page, '查看')
  await page.getByRole('button', { name: '不允许' }).click()
  await expect(page.getByRole('alertdialog')).toContainText('APP通讯录权限没有开启')
  await page.getByRole('alertdialog').getByRole('button', { name: '取消' }).click()
  // the server says nothing of the first numbers
  const none = { json: { ErrorCode: 200, Data: null, Msg: '' } }
  await page.route('**/IM/GetUser', route => route.fulfill(none), { times: 1 })
  await tap(page, '查看')
  await page.getByRole('button', { name: '允许', exact: true }).click()
  await expect(top(page).getByRole('listitem')).toHaveCount(3)
  await tap(page, '返回')
  await tap(page, '查看')
  await page.getByRole('button', { name: '允许', exact: true }).click()
  await expect(top(page).getByRole('listitem')).toHaveCount(15)
  // what is typed and not searched for leaves the rest of the address book alone
  await find(page, '138')
  await row(page, '外婆').or(top(page).getByText('查看更多')).last().scrollIntoViewIfNeeded()
  await expect(top(page).getByRole('listitem')).toHaveCount(18)
  await row(page, '外婆').getByRole('button', { name: '邀请' }).click()
  await expect(row(page, '外婆')).toContainText('已邀请')

  await top(page).getByText('静静（欧阳静)').click()
  await expect(top(page).getByText('记录每一顿好饭。')).toBeVisible()
  await tap(page, '加好友')
  await form(page).getByRole('button', { name: '发送' }).click()
  await expect(top(page).getByText('已发送')).toBeVisible()
  await tap(page, '私信')
  await expectPage(page, 'shopPage/message/room')

  // both have accepted by now, or are about to
  for (const under of ['addfriendCode', 'addresult', 'addfriend', 'book']) {
    await tap(page, '返回')
    await expectPage(page, `shopPage/message/${under}`)
  }
  await expect(async () => {
    await tap(page, '返回')
    await go(page, 'shopPage/message/book')
    await expect(row(page, '欧阳静')).toBeVisible({ timeout: 1000 })
  }).toPass()
  await row(page, '苏念').getByRole('button').click()
  await expect(top(page).getByRole('heading', { name: '苏念' })).toBeVisible()
})
