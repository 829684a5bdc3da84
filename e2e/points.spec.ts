import { expect, test } from '@playwright/test'
import { agree, ask, expectPage, go, loseAnswer, signIn, tap, top } from './person'
import { act } from './rider'

test('a whole month of signed days brings every bonus once, whatever answers get lost', async ({ page }) => {
  const phone = await signIn(page)
  const refused = { ErrorCode: 500, Data: null, Msg: '服务繁忙' }
  await page.route('**/SelectSigninRecord', route => route.fulfill({ json: refused }), { times: 1 })
  await go(page, 'navPage/minPage/sign')
  await expect(top(page).getByText('服务繁忙')).toBeVisible()
  await expect(top(page).getByRole('button', { name: '签到', exact: true })).toBeVisible()
  await tap(page, '重新加载')
  const calendar = top(page).getByRole('list')
  await expect(top(page).getByText('已签天数：0天')).toBeVisible()
  const today = new Date()
  const last = new Date(today.getFullYear(), today.getMonth() + 2, 0, 12)
  const days = last.getDate()

  // he comes back to the open page on the last day of the next month
  for (const name of ['到月底', '到第二天', '到月底', '签到今天以前的每一天']) await act(page, phone, name)
  await tap(page, '兑换')
  await page.clock.setSystemTime(last)
  await tap(page, '返回')
  await expect(top(page).getByText(`已签天数：${days - 1}天`)).toBeVisible()
  await expect(calendar.getByText('过期')).toHaveCount(0)
  await tap(page, '满签奖')

  const told = (name: string) => page.getByRole('dialog', { name })
  await loseAnswer(page, '**/CharmValue/AddSignin')
  await tap(page, '签到')
  await expect(told('签到成功')).toContainText('+5M力值')
  await expect(told('签到成功')).toContainText('当前5M力值')
  await told('签到成功').locator('.van-popup__close-icon').click()
  await expect(top(page).getByText(`已签天数：${days}天`)).toBeVisible()

  await loseAnswer(page, '**/CharmValue/AddCharmValue')
  for (const [name, text] of [
    ['累签10天奖', '当前10M力值'],
    ['累签20天奖', '当前20M力值'],
    ['满签奖', '当前35M力值'],
  ]) {
    await top(page).getByRole('button', { name }).click()
    await expect(told(name)).toContainText(text)
    await page.goBack()
    await expect(told(name)).toBeHidden()
  }
  await tap(page, '满签奖')
  await expect(page.getByText('您已领取过该奖励')).toBeVisible()

  await page.clock.setSystemTime(today)
  await go(page, 'navPage/minPage/charm')
  await expect(top(page).getByRole('listitem')).toHaveText([
    /^满签奖.*15$/s,
    /^二十天签到奖.*10$/s,
    /^十天签到奖.*5$/s,
    /^签到奖.*5$/s,
  ])
  expect(await ask(page, 'User/GetMyCharmValue')).toEqual({ MyCharmValue: 35 })
})

test('a page that stays open past midnight lets him sign in again', async ({ page }) => {
  const phone = await signIn(page)
  await page.clock.install({ time: new Date().setHours(23, 59, 0, 0) })
  await go(page, 'navPage/minPage/sign')
  await tap(page, '签到')
  const told = page.getByRole('dialog', { name: '签到成功' })
  await told.locator('.van-popup__close-icon').click()
  await expect(top(page).getByRole('button', { name: '已签到' })).toBeVisible()
  await act(page, phone, '到第二天')
  await page.clock.fastForward('03:00')
  await tap(page, '签到')
  await expect(told).toContainText('当前10M力值')
})

test('what somebody does in the circle is a task done, whose points he collects', async ({ page }) => {
  await signIn(page)
  await ask(page, 'CharmValueRecord/ShoppingMall')
  await go(page, 'navPage/present/task')
  await tap(page, '任务')
  const sheet = page.getByRole('dialog', { name: '任务' })
  const likes = sheet.getByRole('listitem').filter({ hasText: '圈子点赞' })
  await expect(likes).toContainText('圈子点赞(0/3)')
  await likes.getByRole('button', { name: '去点赞' }).click()
  await expectPage(page, 'communityPage/publish/circle')
  const post = top(page).getByRole('article').filter({ hasText: '大梅沙' }).first()
  await post.getByRole('button', { name: '更多', exact: true }).click()
  const liked = page.waitForResponse('**/Community/LikeThe')
  await post.getByRole('button', { name: '点赞', exact: true }).click()
  await liked
  await tap(page, '返回')
  await expect(likes).toContainText('圈子点赞(1/3)')
  // some servers send the code's picture as bare Base64
  const jpeg = await page.evaluate(() => document.createElement('canvas').toDataURL('image/jpeg').split(',')[1])
  const answer = { json: { ErrorCode: 200, Data: jpeg } }
  await page.route('**/InviteCode/GetInviteCode', route => route.fulfill(answer))
  const code = page.waitForRequest('**/InviteCode/GetInviteCode')
  await sheet.getByRole('listitem').filter({ hasText: '邀请会员卡' }).getByRole('button').click()
  expect((await code).postDataJSON()).toEqual({ inviteCodeType: 2 })
  await expect(page.getByAltText('邀请码')).toBeVisible()
  await page.goBack()
  await sheet.locator('.van-popup__close-icon').click()

  await loseAnswer(page, '**/UpdateCharmValueRecordReceiveState')
  await tap(page, /互动奖/)
  await agree(page, '网络错误')
  // taps that follow at once don't count
  await page.waitForTimeout(1000)
  await tap(page, /互动奖/)
  await expect(page.getByText('领取成功')).toBeVisible()
  const balance = top(page).locator('header').first()
  await expect(balance).toHaveText('1')
  const waiting = () => ask(page, 'CharmValueRecord/GetUserCharmValueRecord')
  expect(await waiting()).toEqual([{ CharmType: 2, CharmValue: 10 }])
  await tap(page, '点击领取奖励')
  await expect(balance).toHaveText('11')
  await expect(top(page).getByRole('button', { name: '点击领取奖励' })).toBeHidden()
  expect(await waiting()).toEqual([])
})
