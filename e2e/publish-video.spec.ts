import { readFile, writeFile } from 'node:fs/promises'
import { expect, type Page, test } from '@playwright/test'
import { agree, ask, expectPage, go, holdCalls, logIn, newPhone, open, signIn, tap, top } from './person'

const FEED = 'pages/vertical-swiper/vertical-swiper'
const PUBLISHING = 'communityPage/mine/store/myStore/uploadingVideo'
const HOME = 'communityPage/mine/myVideo/videoDetail'
const text = (page: Page) => top(page).getByRole('textbox')
const goods = (page: Page) => top(page).getByRole('article')

/** Picks a clip that is `ballast` bytes larger than its file. */
async function pick(page: Page, button: string, clip: string, ballast = 0) {
  const chooser = page.waitForEvent('filechooser')
  // the next video of the feed has the same button
  await top(page).getByRole('button', { name: button, exact: true }).first().click()
  // a Void element, which players skip
  const head = Buffer.from([0xec, 1, 0, 0, 0, 0, 0, 0, 0])
  head.writeUInt32BE(ballast, 5)
  // large ones pass to the browser as a file only
  const file = test.info().outputPath(`${clip}.webm`)
  await writeFile(file, [await readFile(`server/social/clips/${clip}.webm`), head, Buffer.alloc(ballast)])
  await (await chooser).setFiles(file)
}
async function beginVideo(page: Page, clip: string, ballast?: number) {
  await go(page, FEED)
  await pick(page, '发布', clip, ballast)
  await expectPage(page, PUBLISHING)
}

test('a store owner publishes a video with his goods and a set meal, once, and deletes it', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ longitude: 114.0529, latitude: 22.5461 })
  await open(page, 'pages/login/login')
  await logIn(page, '13800000001')
  await expect(page.locator('main[data-page="pages/login/login"]')).toHaveCount(0)
  await beginVideo(page, 'morning-run')
  const words = `晨跑 ${newPhone()}`
  await text(page).fill(words)

  await tap(page, '添加商品')
  await expect(goods(page)).toHaveCount(10)
  await top(page).evaluate(list => list.scrollTo(0, list.scrollHeight))
  await expect(goods(page)).toHaveCount(20)
  for (let at = 0; at < 10; at++) await goods(page).nth(at).getByRole('button', { name: '关联' }).click()
  await goods(page).nth(10).getByRole('button', { name: '关联' }).click()
  await expect(page.getByText('最多关联10件商品！')).toBeVisible()
  for (let at = 0; at < 8; at++) await goods(page).nth(at).getByRole('button', { name: '取消' }).click()
  await expect(goods(page).nth(9)).toContainText(/^2/)
  const name = await goods(page).nth(9).getByRole('heading').textContent()
  await tap(page, '完成')
  await goods(page).first().getByRole('button', { name: '删除' }).click()
  await expect(goods(page)).toHaveCount(1)

  await tap(page, /门店推广/)
  await top(page).getByRole('tab', { name: '套餐推广' }).click()
  await top(page).getByRole('tab', { name: '推荐' }).click()
  await top(page).getByRole('link', { name: '豆蔻手冲咖啡' }).click()
  await top(page).getByRole('link', { name: '手冲咖啡双杯' }).click()
  await expectPage(page, PUBLISHING)
  await expect(top(page).getByRole('button', { name: /门店推广/ })).toContainText('手冲咖啡双杯')
  await expect(goods(page)).toContainText(name!)
  await expect(text(page)).toHaveValue(words)
  const isPaused = (video: HTMLVideoElement | SVGElement) => (video as HTMLVideoElement).paused
  expect(await page.locator('main.covered video').last().evaluate(isPaused)).toBe(true)
  await expect.poll(() => top(page).locator('video').evaluate(isPaused)).toBe(false)

  await tap(page, '发布')
  await expect(page.getByText('发布成功')).toBeVisible()
  await expectPage(page, HOME)
  const tile = top(page).getByRole('button', { name: words })
  await expect(tile).toHaveCount(1)
  await expect(tile).toContainText('视频审核中')

  // approves the video in this browser only, since other journeys watch the same feed
  await page.route('**/Video/GetPersonalVideoList', async route => {
    const response = await route.fetch()
    await route.fulfill({ response, body: (await response.text()).replace('"AuditStatus":0', '"AuditStatus":1') })
  })
  await tile.click()
  await expect(top(page).getByRole('button', { name: '手冲咖啡双杯' })).toBeVisible()
  await tap(page, '商品')
  const sheet = page.getByRole('dialog', { name: '店铺商品' })
  await expect(sheet.getByRole('article')).toContainText(name!)
  await sheet.getByRole('button', { name: '删除' }).click()
  await agree(page, '是否确认删除此商品？')
  await expect(sheet.getByRole('article')).toHaveCount(0)
  await page.goBack()
  await expect(sheet).toBeHidden()
  const linked = page.waitForResponse('**/Video/SelectVideoProduct')
  await tap(page, '商品')
  expect((await (await linked).json()).Data).toEqual([])
  await page.goBack()
  await expect(sheet).toBeHidden()
  await tap(page, '删除')
  await agree(page, '确认删除此视频吗？')
  await expectPage(page, HOME)
  await expect(tile).toHaveCount(0)
  // the pages of the draft are closed
  await page.goBack()
  await expectPage(page, FEED)
})

test('a large video is compressed, and the draft survives every failure', async ({ page, context }) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ longitude: 114.0529, latitude: 22.5461 })
  await signIn(page)
  // publishing goes on without the page; after a failure the draft waits
  await beginVideo(page, 'hot-pot')
  await text(page).fill('今晚的火锅')
  let fail = () => {}
  const failed = new Promise<void>(resolve => (fail = resolve))
  await page.route('**/files/', route => failed.then(() => route.abort()), { times: 1 })
  await tap(page, '发布')
  await tap(page, '返回')
  fail()
  await agree(page, '视频没有发布成功')
  await go(page, FEED)
  await top(page).getByRole('button', { name: '发布', exact: true }).first().click()
  await expect(text(page)).toHaveValue('今晚的火锅')

  // a late response to the previous draft doesn't touch the next one
  let arrive = () => {}
  const success = { json: { ErrorCode: 200, Data: null, Msg: '' } }
  const isPublishing = page.waitForRequest('**/Video/UpdateVideo')
  const arrived = new Promise<void>(resolve => (arrive = resolve))
  await page.route('**/Video/UpdateVideo', route => arrived.then(() => route.fulfill(success)), { times: 1 })
  await tap(page, '发布')
  await isPublishing
  await tap(page, '返回')
  await beginVideo(page, 'battery-swap', 36e6)
  const words = `换电 ${newPhone()}`
  await text(page).fill(words)
  arrive()
  await expect(page.getByText('发布成功')).toBeVisible()
  await expect(text(page)).toHaveValue(words)
  await expect(top(page).locator('video')).toBeVisible()
  await text(page).fill('看 www.a.cn')
  await tap(page, '发布')
  await expect(page.getByText('禁止发布链接类')).toBeVisible()
  await text(page).fill(words)

  // the limit is a minute
  const setLength = (seconds?: number) =>
    page.evaluate(duration => {
      if (duration)
        Object.defineProperty(HTMLVideoElement.prototype, 'duration', { value: duration, configurable: true })
      else Reflect.deleteProperty(HTMLVideoElement.prototype, 'duration')
    }, seconds)
  await setLength(61.2)
  await pick(page, '重新上传', 'hot-pot')
  await expect(page.getByText('只能上传60秒以内的视频哦~')).toBeVisible()
  await setLength()

  // what compresses videos gets lost on its way, and comes the next time, to a phone that can't
  await page.route(
    '**/videoWorker*',
    route =>
      route.fulfill({ contentType: 'text/javascript', body: 'onmessage = call => call.ports[0].postMessage(0)' }),
    { times: 2 },
  )
  await page.route('**/videoWorker*', route => route.abort(), { times: 1 })
  await tap(page, '发布')
  await expect(page.getByText('上传失败')).toBeVisible()
  await tap(page, '发布')
  await expect(page.getByText('视频出错，请重新上传视频！')).toBeVisible()
  await page.reload()
  await expect(text(page)).toHaveValue(words)
  await pick(page, '重新上传', 'battery-swap', 36e6)

  // stores have little to say of what has arrived
  await page.route('**/files/', route => route.fetch().then(() => route.fulfill({ status: 204 })), { times: 1 })
  await page.route('**/files/', route => route.fulfill({ status: 403 }), { times: 1 })
  await tap(page, '发布')
  await expect(page.getByText('上传失败')).toBeVisible()
  const refusal = { json: { ErrorCode: 500, Data: null, Msg: '发布太频繁' } }
  await page.route('**/Video/UpdateVideo', route => route.fulfill(refusal), { times: 1 })
  await tap(page, '发布')
  await expect(page.getByText('发布太频繁')).toBeVisible()

  const shop = '毛球宠物生活馆'
  await tap(page, /门店推广/)
  await top(page).getByRole('link', { name: shop }).click()
  await expect(top(page).getByRole('button', { name: /门店推广/ })).toContainText(shop)
  const call = page.waitForRequest('**/Video/UpdateVideo')
  const release = await holdCalls(page, '**/Video/UpdateVideo')
  await tap(page, '发布')
  const { videoUrl } = (await call).postDataJSON()
  // no other page offers the draft meanwhile
  await expect(page.locator('main[data-page*="myStore"]')).toHaveCount(1)
  release()
  await expect(top(page).getByRole('button', { name: /视频审核中/ })).toHaveCount(1)
  const { List } = await ask(page, 'Video/GetPersonalVideoList')
  expect(List).toMatchObject([{ VideoMsg: words, AssociatedType: 1, Logo: shop }])
  const stored = await page.request.get(videoUrl)
  expect(stored.headers()['content-type']).toBe('video/mp4')
  expect((await stored.body()).length).toBeLessThan(10e6)
})
