import { expect, type Locator, type Page, test } from '@playwright/test'
import {
  agree,
  expectPage,
  go,
  holdCalls,
  logIn,
  loseAnswer,
  loseCall,
  makeAccount,
  newPhone,
  open,
  signIn,
  tap,
  top,
} from './person'

const FEED = 'pages/vertical-swiper/vertical-swiper'
/** The current video. The previous and the next one are rendered too. */
const shown = (page: Page) => top(page).getByRole('article')
const author = (page: Page) => shown(page).getByRole('heading')
const tab = (page: Page, name: string) => page.getByRole('navigation').getByText(name)

/** The file names of all playing videos, on any page. */
const playing = (page: Page) =>
  page.evaluate(() =>
    [...document.querySelectorAll('video')].filter(({ paused }) => !paused).map(({ src }) => src.split('/').pop()),
  )
/** Expects that the current video plays, and no other. */
async function expectOne(page: Page) {
  const file = () => shown(page).evaluate(cell => cell.querySelector('video')?.src.split('/').pop())
  await expect(async () => expect(await playing(page)).toEqual([await file()])).toPass()
}
const expectNone = (page: Page) => expect.poll(() => playing(page)).toEqual([])

async function drag(page: Page, from: number, to: number) {
  const phone = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    phone.send('Input.dispatchTouchEvent', { type, touchPoints: y === undefined ? [] : [{ x: 180, y }] })
  await touch('touchStart', from)
  for (let step = 1; step <= 5; step++) await touch('touchMove', from + ((to - from) * step) / 5)
  await touch('touchEnd')
  await phone.detach()
}
const swipe = (page: Page) => drag(page, 600, 200)

/** Records the maximum number of videos that play at once. */
const countVoices = (page: Page) =>
  page.addInitScript(() => {
    const most = () => Number(document.documentElement.dataset.voices ?? 0)
    const count = () => {
      const voices = [...document.querySelectorAll('video')].filter(({ paused }) => !paused).length
      document.documentElement.dataset.voices = String(Math.max(most(), voices))
    }
    document.addEventListener('play', count, true)
  })

test('one video plays, and only while it is visible', async ({ page }) => {
  await countVoices(page)
  await signIn(page)
  await tab(page, '视界').click()
  await expectOne(page)
  const first = await author(page).textContent()
  await swipe(page)
  await expect(author(page)).not.toHaveText(first!)
  await expectOne(page)

  await tap(page, '暂停')
  await expectNone(page)
  await tap(page, '播放')
  await expectOne(page)

  // it pauses under another page, on another tab and on a locked phone, and then waits for a tap
  const follow = shown(page).getByRole('button', { name: '关注' })
  await follow.click()
  await expect(follow).toBeHidden()
  await shown(page)
    .getByRole('button', { name: (await author(page).textContent())! })
    .click()
  await expectPage(page, 'communityPage/mine/myVideo/videoDetail')
  await expectNone(page)
  await page.goBack()
  await tap(page, '播放')
  await expectOne(page)
  await tab(page, '消息').click()
  await expectNone(page)
  await tab(page, '视界').click()
  await tap(page, '播放')
  const lock = (state: string) =>
    page.evaluate(value => {
      Object.defineProperty(document, 'visibilityState', { value, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }, state)
  await expectOne(page)
  await lock('hidden')
  await expectNone(page)
  await lock('visible')

  // followed users have a list of their own
  const followed = await author(page).textContent()
  await top(page).getByRole('tab', { name: '关注' }).click()
  await expect(author(page)).toHaveText(followed!)
  await expectOne(page)

  // a response that comes after leaving the page starts no video
  const release = await holdCalls(page, '**/Video/GetVideoList')
  await top(page).getByRole('tab', { name: '推荐' }).click()
  await tab(page, '我的').click()
  const answer = page.waitForResponse('**/Video/GetVideoList')
  release()
  await answer
  await page.waitForTimeout(500)
  expect(await playing(page)).toEqual([])
  expect(await page.locator('html').getAttribute('data-voices')).toBe('1')
})

test('two taps like a video, two taps on the tab and a pull reload the feed', async ({ page }) => {
  await signIn(page)
  await tab(page, '视界').click()
  await expectOne(page)
  const like = shown(page).getByRole('button', { name: '点赞' })
  const likes = Number(await like.textContent()) || 0
  // right after opening a page a second tap is ignored
  await page.waitForTimeout(500)
  await shown(page).getByRole('button', { name: '暂停' }).dblclick()
  await expect(like).toHaveText(String(likes + 1))
  await page.waitForTimeout(600)
  await expectOne(page)

  const first = await author(page).textContent()
  await swipe(page)
  await expect(author(page)).not.toHaveText(first!)
  // a failed reload keeps the position
  const second = await author(page).textContent()
  await loseCall(page, '**/Video/GetVideoList')
  await tab(page, '视界').dblclick()
  await expect(page.getByText('网络错误，请重试')).toBeVisible()
  await expect(author(page)).toHaveText(second!)
  await expectOne(page)
  // watched videos come last
  const list = page.waitForRequest('**/Video/GetVideoList')
  await tab(page, '视界').dblclick()
  expect((await list).postDataJSON()).toMatchObject({ IsFocus: false, pageIndex: 1, pageSize: 3 })
  await expect(author(page)).toHaveText(first!)
  await expect(like).toHaveAttribute('aria-pressed', 'true')
  const report = page.waitForRequest('**/Video/AddVideoWatchRecord')
  await drag(page, 200, 500)
  expect((await report).postDataJSON().videoId).toHaveLength(2)
  await expect(author(page)).not.toHaveText(first!)
})

test('a comment is stored, and can be replied to', async ({ page }) => {
  const [first, second] = ['海风真好', '下次还来'].map(words => `${words} ${newPhone()}`)
  await signIn(page, undefined, '阿海')
  await go(page, FEED)
  const comments = shown(page).getByRole('button', { name: '评论' })
  // what another journey has just published comes first, without comments
  await expect(async () => {
    if (!Number(await comments.textContent())) await swipe(page)
    expect(Number(await comments.textContent())).toBeGreaterThan(0)
  }).toPass()
  /** Counts both own comments. Others may write meanwhile. */
  const expectBoth = (shown: Locator) =>
    expect.poll(async () => Number((await shown.textContent())!.replace(/\D/g, ''))).toBeGreaterThan(count + 1)
  const count = Number(await comments.textContent())
  await comments.click()
  const sheet = page.getByRole('dialog', { name: '评论' })
  await expect(sheet.getByRole('article')).toHaveCount(6)
  await sheet.getByRole('button', { name: '点击查看更多' }).click()
  await expect(sheet.getByText('没有更多评论了~')).toBeVisible()

  const write = async (words: string) => {
    await page.getByRole('textbox').fill(words)
    await page.getByRole('button', { name: '发送' }).click()
  }
  await sheet.getByRole('button', { name: '说点什么吧~' }).click()
  // an emoji is one letter
  await page.getByRole('textbox').fill('😀'.repeat(100))
  await expect(page.getByText('不能超过100个')).toBeVisible()
  await loseAnswer(page, '**/Video/CommentVideo')
  const release = await holdCalls(page, '**/Video/CommentVideo')
  await write(first)
  await expect(page.getByText('评论发送中')).toBeVisible()
  // the next comment doesn't wait for the response
  await sheet.getByRole('button', { name: '说点什么吧~' }).click()
  await write(second)
  release()
  const own = sheet.getByRole('article').filter({ hasText: first })
  await expect(own).toHaveCount(1)
  await expect(sheet.getByRole('article').filter({ hasText: second })).toHaveCount(1)
  await expectBoth(sheet.getByRole('heading'))
  await expect(sheet.getByText('没有更多评论了~')).toBeVisible()

  // a refused comment stays as a draft, also when the sheet is closed
  await page.route('**/Video/CommentVideo', route => route.fulfill({ json: { ErrorCode: 500, Msg: '含有敏感词' } }), {
    times: 1,
  })
  const other = sheet.getByRole('article').filter({ hasText: '骑车过去要多久' })
  await other.getByRole('button', { name: '回复' }).last().click()
  await expect(page.getByPlaceholder('回复：林晓晓')).toBeVisible()
  await write('我也想知道')
  await expect(page.getByText('含有敏感词')).toBeVisible()
  await page.goBack()
  await comments.click()
  await sheet.getByRole('button', { name: '说点什么吧~' }).click()
  await expect(page.getByRole('textbox')).toHaveValue('我也想知道')
  await page.goBack()
  await sheet.getByRole('button', { name: '点击查看更多' }).click()
  await other.getByRole('button', { name: '回复' }).last().click()
  await expect(page.getByRole('textbox')).toHaveValue('')
  await write('带我一个')
  await expect(other).toContainText(/阿海.*回复了林晓晓:.*带我一个/)
  await other.getByText('骑车过去要多久').click({ delay: 700 })
  await expect(page.getByRole('alertdialog')).toHaveCount(0)

  // the author, a bot, replies after a few seconds
  await page.waitForTimeout(5000)
  await page.goBack()
  await expectBoth(comments)
  const all = (await comments.textContent())!
  await comments.click()
  await expect(own).toContainText('作者')

  await own.getByText(first).click({ delay: 700 })
  await agree(page, '是否删除该评论？')
  await expect(own).toHaveCount(0)
  await page.goBack()
  await expect(comments).not.toHaveText(all)
})

test('a video opens its linked goods, shop and set meal', async ({ page, context }) => {
  await signIn(page)
  await go(page, FEED)
  const find = async (name: string) => {
    await expect(async () => {
      await swipe(page)
      await expect(shown(page).getByRole('button', { name })).toBeVisible({ timeout: 1000 })
    }).toPass()
  }
  await find('老街重庆火锅')
  await tap(page, '商品')
  const goods = page.getByRole('dialog', { name: '店铺商品' })
  await expect(goods.getByRole('article')).toHaveText(/铸铁珐琅锅.*299.*特价/)
  // beside the sheet, over more than half of the screen: a slow finger leaves a shorter way to the video before
  await drag(page, 100, 600)
  await expect(goods).toBeHidden()
  await swipe(page)
  await tap(page, '商品')
  await goods.getByRole('button', { name: '购买' }).click()
  await expectPage(page, 'pages/goodsDetail/goodsDetail')
  await expect(top(page).getByText('铸铁珐琅锅').first()).toBeVisible()
  await expectNone(page)
  await page.goBack()
  await expect(goods).toBeHidden()

  await tap(page, '老街重庆火锅')
  await agree(page, '请在应用设置中开启定位权限')
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ longitude: 114.0529, latitude: 22.5461 })
  await tap(page, '老街重庆火锅')
  await expect(top(page).getByText('营业时间')).toBeVisible()
  await page.goBack()
  await find('手冲咖啡双杯')
  await tap(page, '手冲咖啡双杯')
  await expectPage(page, 'navPage/localityPage/comboDetail')
})

test('a visitor watches, and signs in to join', async ({ page }) => {
  await open(page, FEED)
  await expectOne(page)
  await top(page).getByRole('tab', { name: '关注' }).click()
  await expect(top(page).getByText('暂无关注视频~')).toBeVisible()
  await top(page).getByRole('tab', { name: '推荐' }).click()
  await expectOne(page)
  // a list that wants a login leads there once, and keeps him from nothing else
  await page.route('**/GetVideoList', route =>
    route.request().postDataJSON().IsFocus ? route.fulfill({ json: { ErrorCode: 401 } }) : route.fallback(),
  )
  await top(page).getByRole('tab', { name: '关注' }).click()
  await expectPage(page, 'pages/login/login')
  await page.goBack()
  await tab(page, '发现').click()
  await tab(page, '视界').click()
  await page.waitForTimeout(1000)
  await expectPage(page, FEED)
  await top(page).getByRole('tab', { name: '推荐' }).click()
  await expectOne(page)
  const first = await author(page).textContent()
  await swipe(page)
  await expect(author(page)).not.toHaveText(first!)
  const second = await author(page).textContent()
  await tap(page, '评论')
  await agree(page, '您暂未登录，是否前往登录')
  await expectPage(page, 'pages/login/login')
  await expectNone(page)
  // the video that he wants to comment on is still there
  await logIn(page, (await makeAccount(page)).phone)
  await expectPage(page, FEED)
  await tap(page, '评论')
  await expect(page.getByRole('dialog', { name: '评论' })).toBeVisible()
  await expect(author(page)).toHaveText(second!)
})
