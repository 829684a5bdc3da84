import { expect, type Page, test } from '@playwright/test'
import { agree, expectPage, go, holdCalls, loseCall, makeAccount, newPhone, signIn, tap, top } from './person'

const HOME = 'communityPage/mine/myVideo/videoDetail'
const post = (page: Page, text: string) => top(page).getByRole('article').filter({ hasText: text }).first()
const tab = (page: Page, name: string) => top(page).getByRole('tab', { name })
const clip = (page: Page, text: string) => top(page).getByRole('button', { name: text })
/** One of the four counters in the profile. */
const figure = (page: Page, name: string) => top(page).getByRole('button', { name: new RegExp(`^${name} ?\\d+$`) })
const row = (page: Page, name: string) => top(page).getByRole('listitem').filter({ hasText: name })

async function openOwnPage(page: Page) {
  await page.getByRole('navigation').getByText('我的').click()
  await tap(page, '个人主页')
  await expectPage(page, HOME)
}
/** API calls of another user; `me` is the id of the signed-in one. */
async function newcomer(page: Page, name: string) {
  const { Token } = await makeAccount(page, newPhone(), name)
  const me = await page.evaluate(() => localStorage.getItem('userId'))
  return async (path: string, data: (me: string | null) => object) =>
    (await page.request.post(`/api/${path}`, { data: data(me), headers: { Token } })).json()
}

test('the author of a post is visited, followed and watched, and is gone from his own page once he is blocked', async ({
  page,
}) => {
  const name = `骑行新人${newPhone().slice(-4)}`
  await signIn(page, newPhone(), name)
  await go(page, 'communityPage/publish/circle')
  await post(page, '大梅沙骑行打卡成功').getByRole('button', { name: '林晓晓' }).first().click()
  await expect(top(page).getByRole('heading', { name: '林晓晓' })).toBeVisible()
  await expect(post(page, '大梅沙骑行打卡成功')).toBeVisible()

  // the first response comes last
  const release = await holdCalls(page, '**/Video/GetPersonalVideoList')
  await tab(page, '视频').click()
  await tab(page, '喜欢').click()
  release()
  await expect(clip(page, '浇浇水，等一朵花开')).toBeVisible()
  await expect(clip(page, '大梅沙的落日')).toBeHidden()
  await tab(page, '视频').click()
  await expect(clip(page, '大梅沙的落日')).toBeVisible()

  await tap(page, '关注')
  await expect(top(page).getByRole('button', { name: '已关注' })).toBeVisible()
  await figure(page, '粉丝').click()
  await expect(async () => {
    await top(page).evaluate(list => list.scrollTo(0, list.scrollHeight))
    await expect(row(page, name)).toBeVisible({ timeout: 300 })
  }).toPass()
  await expect(row(page, name).getByRole('button', { name: '回关' })).toBeHidden()
  await page.goBack()

  await clip(page, '大梅沙的落日').click()
  await expect(top(page).getByText('刚好赶上最后二十分钟的粉色天空')).toBeVisible()
  await page.goBack()
  await expect(clip(page, '大梅沙的落日')).toBeVisible()

  await tap(page, '更多')
  await tap(page, '私信')
  await expect(top(page).getByRole('heading', { name: '林晓晓' })).toBeVisible()
  await expectPage(page, 'shopPage/message/room')
  await top(page).getByPlaceholder('输入聊天内容').fill('周末一起骑车吗')
  await tap(page, '发送')
  // her own reply shows that the message has reached her
  await expect(top(page).getByText('哈哈，好呀，周末见！')).toBeVisible()
  await page.goBack()
  await tap(page, '更多')
  await tap(page, '加入黑名单')
  await agree(page, '加入黑名单')
  await expect(top(page).getByText('暂无视频')).toBeVisible()
  await tab(page, '动态').click()
  await expect(top(page).getByText('暂无动态')).toBeVisible()
})

test('fans are followed back, unfollowed and removed, and the own page updates its counters', async ({ page }) => {
  await signIn(page)
  await openOwnPage(page)
  await expect(figure(page, '粉丝')).toHaveText('粉丝0')
  for (const name of ['第一个粉丝', '第二个粉丝'])
    await (
      await newcomer(page, name)
    )('Video/AddFocus', me => ({ focusUserId: me }))

  await figure(page, '粉丝').click()
  await row(page, '第二个粉丝').getByRole('button', { name: '回关' }).click()
  await expect(row(page, '第二个粉丝').getByRole('button', { name: '相互关注' })).toBeVisible()
  const other = await row(page, '第二个粉丝').elementHandle()
  await row(page, '第一个粉丝').getByRole('button', { name: '移除粉丝' }).click()
  await expect(page.getByText('移除成功！')).toBeVisible()
  await expect(top(page).getByRole('listitem')).toHaveCount(1)
  // it isn't drawn anew: it may be drawn aside, or hold what somebody has typed
  expect(await other!.evaluate(({ isConnected }) => isConnected)).toBe(true)

  // the reload fails at first
  await loseCall(page, '**/Video/GetPersonalPage')
  await page.goBack()
  await expect(figure(page, '关注')).toHaveText('关注0')
  await tap(page, '重新加载')
  await expect(figure(page, '关注')).toHaveText('关注1')
  await expect(figure(page, '粉丝')).toHaveText('粉丝1')

  await figure(page, '关注').click()
  await row(page, '第二个粉丝').getByRole('button', { name: '相互关注' }).click()
  await agree(page, '是否取消关注该用户？')
  await expect(top(page).getByText('暂无关注')).toBeVisible()
  await page.goBack()
  await expect(figure(page, '关注')).toHaveText('关注0')
})

test('after publishing, the own page shows the video, and back leads to the me tab', async ({ page }) => {
  await signIn(page)
  await openOwnPage(page)
  await expect(top(page).getByText('暂无动态')).toBeVisible()
  const Token = await page.evaluate(() => JSON.parse(localStorage.getItem('Token')!))
  const call = (path: string, data: object) => page.request.post(`/api/${path}`, { data, headers: { Token } })
  await call('Community/PublishDynamic', { DynamicText: '今天的第一条' })
  await call('Video/UpdateVideo', {
    videoUrl: `${new URL(page.url()).origin}/files/Upload/Image/Clips/morning-run.webm`,
    videoMsg: '晨跑',
  })

  await go(page, `${HOME}?issue=goBack`)
  await expect(clip(page, '晨跑')).toContainText('视频审核中...')
  await expect(figure(page, '动态')).toHaveText('动态1')
  await tab(page, '动态').click()
  await post(page, '今天的第一条').getByRole('button', { name: '更多', exact: true }).click()
  await tap(page, '删除')
  await agree(page, '你确定要删除该动态吗')
  await expect(figure(page, '动态')).toHaveText('动态0')

  await tab(page, '视频').click()
  await clip(page, '晨跑').click()
  await tap(page, '删除')
  await agree(page, '确认删除此视频吗？')
  await expectPage(page, HOME)
  await expect(figure(page, '视频')).toHaveText('视频0')
  await expect(top(page).getByText('暂无视频')).toBeVisible()
  await tap(page, '返回')
  await expectPage(page, 'pages/pageTab/min')
})
