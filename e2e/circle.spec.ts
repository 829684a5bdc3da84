import { readFile } from 'node:fs/promises'
import { expect, type Page, test } from '@playwright/test'
import {
  agree,
  ask,
  expectPage,
  go,
  holdCalls,
  loseAnswer,
  loseCall,
  newPhone,
  open,
  readOn,
  signIn,
  tap,
  top,
} from './person'

const CIRCLE = 'communityPage/publish/circle'
const card = (page: Page, text: string) => top(page).getByRole('article').filter({ hasText: text }).first()
async function openCircle(page: Page) {
  await go(page, CIRCLE)
  await expect(card(page, '大梅沙')).toBeVisible()
}
/** Chooses an entry of a post's menu. */
async function choose(page: Page, text: string, name: string) {
  await card(page, text).getByRole('button', { name: '更多', exact: true }).click()
  await card(page, text).getByRole('button', { name, exact: true }).click()
}
const comments = (page: Page, text: string) => card(page, text).getByRole('article')
const write = (page: Page) => top(page).getByRole('textbox')
/** Reads a list of the community from the server. */
const read = async (page: Page, path: string, search = {}) =>
  (await ask(page, `Community/${path}`, { pageRows: 100, search }, '')).List
const findPost = async (page: Page, text: string) =>
  (await read(page, 'GetCommunityDynamicPageList')).find((row: { DynamicText: string }) =>
    row.DynamicText.startsWith(text),
  )
const clip = (name: string) => readFile(`server/social/clips/${name}.webm`)

async function pick(page: Page, kind: '图片' | '视频', files: { name: string; mimeType: string; buffer: Buffer }[]) {
  await tap(page, '添加图片')
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: kind, exact: true }).click()
  await (await chooser).setFiles(files)
}

test('a post is liked, answered and unfolded, and nothing is done twice when its answer gets lost', async ({
  page,
}) => {
  const post = '大梅沙骑行打卡成功'
  const name = `爱骑车的${newPhone()}`
  await signIn(page, newPhone(), name)
  await openCircle(page)
  const liker = card(page, post).getByRole('button', { name, exact: true }).first()
  await loseAnswer(page, '**/Community/LikeThe')
  await choose(page, post, '点赞')
  await expect(liker).toBeVisible()
  await choose(page, post, '取消')
  await expect(liker).toBeHidden()

  await expect(comments(page, post)).toHaveCount(5)
  await card(page, post).getByRole('button', { name: '展开更多' }).click()
  const question = card(page, post).getByRole('button', { name: '电池还够吗？' })
  await question.click()
  await expect(write(page)).toHaveAttribute('placeholder', '回复陈师傅:')
  await write(page).fill('够骑两个来回')
  const refusal = { json: { ErrorCode: 500, Data: null, Msg: '评论太频繁' } }
  await page.route('**/Community/AddComment', route => route.fulfill(refusal), { times: 1 })
  await tap(page, '评论')
  await expect(page.getByText('评论太频繁')).toBeVisible()
  await expect(write(page)).toHaveValue('够骑两个来回')
  // it is stored, though the comments can't be loaded again
  await loseCall(page, '**/GetCommentByDynamicId')
  await tap(page, '评论')
  await expect(page.getByText('评论成功')).toBeVisible()
  await expect(page.getByRole('alertdialog')).toBeHidden()
  await page.goBack()
  await openCircle(page)
  const own = comments(page, post).filter({ hasText: '回复陈师傅：够骑两个来回' })
  await expect(own).toHaveCount(1)
  await expect(write(page)).toBeHidden()

  // the same words never arrive when he says them again
  await choose(page, post, '评论')
  await write(page).fill('够骑两个来回')
  await loseCall(page, '**/Community/AddComment')
  await tap(page, '评论')
  await agree(page, '没有收到结果')
  await expect(write(page)).toHaveValue('够骑两个来回')
  await page.goBack()
  await expect(write(page)).toBeHidden()

  await own.getByText('够骑两个来回').click({ button: 'right' })
  await own.getByRole('button', { name: '删除' }).click()
  await agree(page, '你确定要删除该评论吗')
  await expect(own).toHaveCount(0)
  const { Id } = await findPost(page, post)
  // whom it spoke to may have answered meanwhile
  const writers = (await read(page, 'GetCommentByDynamicId', { id: Id })).map(
    (row: { UserName: string }) => row.UserName,
  )
  expect(writers).not.toContain(name)
})

test('a post goes out once, with all its pictures in their order, and is taken back', async ({ page }) => {
  const text = `今天的三张照片 ${newPhone()}`
  // the position comes late in the circle
  await page.addInitScript(() => {
    const here = { coords: { longitude: 114, latitude: 22.5 } } as GeolocationPosition
    navigator.geolocation.getCurrentPosition = (tell, refuse) =>
      void (location.hash.includes('circle') ? setTimeout(tell, 3500, here) : refuse!({ code: 1 } as any))
  })
  const isNearby = page.waitForRequest(
    call => call.url().endsWith('GetCommunityDynamicPageList') && call.postDataJSON().search.longitude > 0,
  )
  await signIn(page)
  await openCircle(page)
  await isNearby
  await tap(page, '发布动态')
  const widths = [30, 20, 10]
  const pictures = await page.evaluate(
    sizes =>
      sizes.map(width => {
        const canvas = Object.assign(document.createElement('canvas'), { width, height: 10 })
        return canvas.toDataURL().split(',')[1]
      }),
    widths,
  )
  await pick(
    page,
    '图片',
    pictures.map((data, at) => ({
      name: `${at}.png`,
      mimeType: 'image/png',
      buffer: Buffer.concat([Buffer.from(data, 'base64'), Buffer.from('taken at home')]),
    })),
  )
  await write(page).fill('看 www.a.cn')
  await tap(page, '发布')
  await expect(page.getByText('禁止发布链接类动态')).toBeVisible()
  await write(page).fill(text)
  await tap(page, '所在位置')
  const finder = page.getByRole('dialog', { name: '选择位置' })
  await finder.getByPlaceholder('搜索地点').fill('图书馆')
  await finder
    .getByRole('button', { name: /图书馆/ })
    .first()
    .click()
  await finder.getByRole('button', { name: '确定' }).click()
  await expect(top(page).getByRole('button', { name: /图书馆/ })).toBeVisible()

  // it fails after he has left, and waits for him
  let refuse = () => {}
  const refused = new Promise<void>(resolve => (refuse = resolve))
  await page.route('**/files/', route => refused.then(() => route.fulfill({ status: 403 })), { times: 1 })
  await tap(page, '发布')
  await tap(page, '取消')
  await expectPage(page, CIRCLE)
  refuse()
  await agree(page, '动态没有发布成功')
  await tap(page, '发布动态')
  await expect(write(page)).toHaveValue(text)
  await expect(top(page).getByAltText('已选图片')).toHaveCount(3)
  // the first picture is uploaded last, and he is back at the circle before the post is stored
  let arrived = 0
  await page.route('**/files/', async route => {
    await new Promise(resolve => setTimeout(resolve, 400 - 150 * arrived++))
    await route.continue()
  })
  const release = await holdCalls(page, '**/PublishDynamic')
  await tap(page, '发布')
  await tap(page, '取消')
  await expectPage(page, CIRCLE)
  release()
  await expect(page.getByText('发布成功')).toBeVisible()
  await expect(top(page).getByText(text)).toHaveCount(1)
  await expect(card(page, text).getByRole('button', { name: '查看位置' })).toContainText('图书馆')
  const place = { Longitude: expect.closeTo(114, 0), Latitude: expect.closeTo(22.5, 0) }
  expect(await findPost(page, text)).toMatchObject(place)
  const shown = card(page, text).getByLabel('查看图片').locator('img')
  const measure = () => shown.evaluateAll(images => images.map(image => (image as HTMLImageElement).naturalWidth))
  await expect.poll(measure).toEqual(widths)
  const stored = await page.request.get((await shown.first().getAttribute('src'))!)
  expect(await stored.text()).not.toContain('taken at home')

  await loseAnswer(page, '**/Community/DeleteMyDynamic')
  const remove = await holdCalls(page, '**/Community/DeleteMyDynamic')
  await choose(page, text, '删除')
  await agree(page, '你确定要删除该动态吗')
  // the post is far from the screen when the answer comes
  await readOn(page)
  remove()
  await top(page).evaluate(list => list.scrollTo(0, 0))
  await expect(card(page, '大梅沙')).toBeVisible()
  await expect(top(page).getByText(text)).toHaveCount(0)
  await expect(card(page, '大梅沙')).toBeVisible()
})

test('a short video is picked, looked at and published, also when it got lost on its first way', async ({ page }) => {
  const text = `海豚 ${newPhone()}`
  await signIn(page)
  await openCircle(page)
  await tap(page, '发布动态')
  const video = (buffer: Buffer) => [{ name: 'video.webm', mimeType: 'video/webm', buffer }]
  await pick(page, '视频', video(await clip('course-egg-and-tomato')))
  await expect(page.getByText('只能上传15秒以内的视频哦~')).toBeVisible()

  await page.route('**/files/', route => route.abort(), { times: 1 })
  await pick(page, '视频', video(await clip('sunset-dolphins')))
  await expect(top(page).getByText('上传失败')).toBeVisible()
  await tap(page, '播放视频')
  await expect
    .poll(() =>
      top(page)
        .locator('video')
        .evaluate(it => !(it as HTMLVideoElement).paused),
    )
    .toBe(true)
  await tap(page, '删除')
  await agree(page, '要删除这段视频吗?')
  await expect(top(page).getByRole('button', { name: '发布', exact: true })).toBeDisabled()

  // nor does it go out with the place where it was taken
  await page.route('**/assets/videoWorker-*', route => route.abort(), { times: 1 })
  await pick(page, '视频', video(await clip('sunset-dolphins')))
  await expect(top(page).getByText('上传失败')).toBeVisible()
  await write(page).fill(text)
  // he is asked before he publishes again what may be there already
  await loseAnswer(page, '**/PublishDynamic')
  for (const answer of ['知道了', '再提交一次']) {
    await tap(page, '发布')
    await page.getByRole('alertdialog').getByRole('button', { name: answer }).click()
  }
  await expect(page.getByText('发布成功')).toBeVisible()
  await expectPage(page, CIRCLE)
  await card(page, text).getByRole('button', { name: '播放视频' }).click()
  await expect
    .poll(() =>
      top(page)
        .locator('video')
        .evaluate(it => (it as HTMLVideoElement).videoWidth),
    )
    .toBe(432)
  await tap(page, '返回')
  await expectPage(page, CIRCLE)
})

test('a shared post opens for anybody, and whoever is blocked in the chat is gone from the circle', async ({
  page,
  browser,
}) => {
  await signIn(page)
  await openCircle(page)
  const text = '渔港的傍晚'
  await expect(async () => {
    await top(page).evaluate(list => list.scrollBy(0, 800))
    await expect(card(page, text)).toBeVisible({ timeout: 300 })
  }).toPass({ intervals: [50] })
  await choose(page, text, '分享')
  await page.getByRole('button', { name: '复制' }).click()
  await expect(page.getByText('复制成功')).toBeVisible()
  const link = await page.evaluate(() => navigator.clipboard.readText())
  await expect(card(page, text).getByRole('button', { name: '评论', exact: true })).toBeHidden()

  const visitor = await browser.newPage()
  await open(visitor, link.split('/#/')[1])
  await expect(top(visitor).getByText(text)).toBeVisible()
  await expect(top(visitor).getByRole('button', { name: '评论' })).toHaveText('0')
  await expect(top(visitor).getByText('晚上发你')).toBeHidden()
  await top(visitor).getByRole('button', { name: '点赞' }).click()
  await expect(visitor.getByRole('alertdialog')).toContainText('是否前往下载朔贝乐APP')
  await visitor.close()

  const { UserId } = await findPost(page, text)
  const remark = top(page).getByText('把天空折起来”，写得真好')
  // only the posts near the screen are in the document
  await expect(async () => {
    await top(page).evaluate(list => list.scrollBy(0, -500))
    await expect(remark).toBeVisible({ timeout: 300 })
  }).toPass()
  await go(page, `shopPage/message/addfriendCode?userId=${UserId}`)
  await tap(page, '私信')
  await top(page).getByRole('button', { name: '更多' }).first().click()
  await tap(page, '加入黑名单')
  await agree(page, '加入黑名单')
  await expect(page.getByText('加入黑名单成功')).toBeVisible()
  await page.goBack()
  await expectPage(page, 'shopPage/message/addfriendCode')
  await page.goBack()
  await expectPage(page, CIRCLE)
  await expect(card(page, '为什么要读诗')).toBeVisible()
  await expect(remark).toHaveCount(0)
  await expect(top(page).getByText(text)).toHaveCount(0)
})
