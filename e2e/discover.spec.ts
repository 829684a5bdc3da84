import { expect, type Page } from '@playwright/test'
import { ask, expectPage, go, loseAnswer, open, readOn, signIn, tap, top } from './person'
import { test } from './phone/phone'

const openTab = (page: Page, name: string) => top(page).getByRole('tab', { name, exact: true }).click()
const row = (page: Page, text: string) => top(page).getByRole('button').filter({ hasText: text })

test('a course plays its lessons, and who likes it finds it among his favourites', async ({ page }) => {
  let plays = 0
  page.on('request', request => void (plays += Number(request.url().includes('AddPlayNum'))))
  await signIn(page)
  await page.getByRole('navigation').getByText('发现').click()
  await openTab(page, '科普')
  await row(page, '水从哪里来').click()
  const film = top(page).locator('video')
  const second = () => film.evaluate((video: HTMLVideoElement) => video.currentTime)
  await expect.poll(second).toBeGreaterThan(2)
  const { id } = Object.fromEntries(new URLSearchParams(page.url().split('?')[1]))
  const storedPlays = async () => (await ask(page, 'Community/GetCourseDetails', { id }, '')).PlayNum
  const before = await storedPlays()
  const counted = page.waitForResponse('**/AddPlayNum')
  await row(page, '第二课').click()
  await expect.poll(second).toBeGreaterThan(10)
  await counted
  expect(await storedPlays()).toBe(before + 1)
  await row(page, '第二课').click()
  expect(plays).toBe(2)

  // the server toggles likes, so a retry after a lost response would undo it
  await loseAnswer(page, '**/LikeThe')
  const like = top(page).getByRole('button', { name: '喜欢' })
  await like.click()
  await expect(like).toHaveAttribute('aria-pressed', 'true')
  await go(page, 'communityPage/mine/collect/collect')
  await openTab(page, '来学吧')
  await row(page, '水从哪里来').click()
  await expect(like).toHaveAttribute('aria-pressed', 'true')
  await like.click()
  await expect(like).toHaveAttribute('aria-pressed', 'false')
})

test('pictures of the library go to the album together or not at all, and the words to the clipboard', async ({
  page,
}) => {
  const files: string[] = []
  page.on('download', file => files.push(file.suggestedFilename()))
  await signIn(page)
  await go(page, 'pages/pageTab/community')
  await openTab(page, '素材库')
  const post = top(page).getByRole('article').filter({ hasText: '月光白到货' })
  await post.getByRole('button', { name: '下载图片' }).click()
  await expect(page.getByText('请选择需要保存的图片')).toBeVisible()
  const marks = post.getByRole('button', { name: '选择图片' })
  await marks.nth(0).click()
  await marks.nth(1).click()
  const isMarked = () => marks.evaluateAll(all => all.map(mark => mark.ariaPressed))

  await page.route('**/img/headphone.svg', route => route.abort(), { times: 1 })
  await post.getByRole('button', { name: '下载图片' }).click()
  await expect(page.getByText('保存失败')).toBeVisible()
  expect(files).toEqual([])
  expect(await isMarked()).toEqual(['true', 'true', 'false'])
  // the marks stay while the post is far from the screen
  await post.getByText('月光白到货').click()
  await readOn(page)
  await top(page).evaluate(list => list.scrollTo(0, 0))
  await post.getByRole('button', { name: '下载图片' }).click()
  await expect(page.getByText('保存成功')).toBeVisible()
  expect(await isMarked()).toEqual(['false', 'false', 'false'])
  await expect.poll(() => files).toHaveLength(2)
  await post.getByRole('button', { name: '复制文案' }).click()
  await expect.poll(() => page.evaluate(() => navigator.clipboard.readText())).toContain('前 50 单送收纳包')

  await openTab(page, '精美图库')
  await tap(page, '夜景')
  await top(page).getByRole('button', { name: '选择图片' }).click()
  await tap(page, '保存到手机')
  await expect(page.getByText('请选择图片')).toBeVisible()
  await top(page).getByRole('button', { name: '选择图片' }).last().click()
  await expect(top(page).getByText('已选择 1张图片')).toBeVisible()
  await tap(page, '保存到手机')
  await expect.poll(() => files[2]).toMatch(/^street/)
  await expect(top(page).getByRole('button', { name: '选择图片' })).toHaveCount(1)

  // a section keeps its state while another one is open
  await openTab(page, '来看头条')
  await openTab(page, '素材库')
  await expect(top(page).getByRole('button', { name: '夜景' })).toHaveAttribute('aria-pressed', 'true')
})

test('a phone fetches a video of the library into its album by itself, and plays it', async ({ page, phone }) => {
  const albums: object[] = []
  phone.answer('Media.getAlbums', () => ({ albums }))
  phone.answer('Media.createAlbum', ({ name }: { name: string }) => void albums.push({ name, identifier: '/album' }))
  await signIn(page)
  await phone.open('pages/pageTab/community')
  await openTab(page, '素材库')
  await top(page).getByRole('button', { name: '下载视频' }).first().click()
  await expect(page.getByText('保存成功')).toBeVisible()
  const path = 'https://phone.test/files/Upload/Image/Clips/scooter-day-and-night.webm'
  expect(phone.called('Media.saveVideo')).toEqual([{ path, albumIdentifier: '/album' }])

  // a tap on the video leads back, and there is no full-screen button, since full screen stays blank on this phone
  await top(page).getByRole('button', { name: '播放视频' }).first().tap()
  await expect(top(page).locator('video')).toHaveAttribute('controlslist', 'nofullscreen')
  await page.touchscreen.tap(180, 400)
  await expectPage(page, 'pages/pageTab/community')
})

test('courses are found by a word, and all of them are listed', async ({ page }) => {
  await open(page, 'pages/pageTab/community')
  const courses = top(page).getByRole('button').filter({ hasText: '观看次数' })
  await expect(courses).toHaveCount(10)
  // only the rows near the screen are in the document
  const seen = new Set<string>()
  await expect(async () => {
    for (const course of await courses.allTextContents()) seen.add(course)
    await top(page).evaluate(list => list.scrollTo(0, list.scrollHeight))
    expect(seen.size).toBe(24)
  }).toPass()

  await tap(page, '点击搜索关键字')
  const search = async (word: string) => {
    await top(page).getByRole('textbox').fill(word)
    await tap(page, '搜索')
  }
  await search('①')
  await expect(page.getByText('不能输入特殊字符或表情')).toBeVisible()
  await search(' 英语 ')
  await expect(courses).toHaveCount(3)
  await search('高等数学（上）')
  await expect(top(page).getByText('暂无搜索结果～')).toBeVisible()
})

test('a shared course and a shared article open in a browser without an account', async ({ page, browser }) => {
  await signIn(page)
  await page.evaluate(() => localStorage.setItem('isNews', '2'))
  await go(page, 'pages/pageTab/community')
  await row(page, '换电柜').click()
  await tap(page, '分享')
  await page.getByRole('button', { name: '复制' }).click()
  await expect(page.getByText('复制成功')).toBeVisible()
  const article = await page.evaluate(() => navigator.clipboard.readText())
  expect(article).toMatch(/\/#\/communityPage\/news\/news\?id=\w+&fromShare=1&phoneShare=\w+%3D/)

  const visitor = await (await browser.newContext()).newPage()
  const offer = visitor.getByRole('alertdialog').filter({ hasText: '是否前往下载朔贝乐APP' })
  await visitor.goto(article)
  await expect(top(visitor).getByText('小明')).toBeVisible()
  await expect(top(visitor).getByText('五分钟内可达')).toBeVisible()
  await expect(top(visitor).getByRole('button', { name: '分享' })).toHaveCount(0)

  const refusal = { json: { ErrorCode: 500, Data: null, Msg: '访问太频繁' } }
  await visitor.route('**/Community/GetCourseDetails', route => route.fulfill(refusal), { times: 1 })
  await visitor.goto(article.replace('news/news?id=n2', 'studydetailes/studydetailes?id=c1'))
  await expect(top(visitor).getByText('访问太频繁')).toBeVisible()
  await tap(visitor, '重新加载')
  await expect(top(visitor).getByRole('heading', { name: '三分钟学会手机拍出大片' })).toBeVisible()
  for (const name of ['喜欢', '分享', '返回']) {
    await tap(visitor, name)
    await offer.getByRole('button', { name: '取消' }).click()
  }
  await expectPage(visitor, 'communityPage/studydetailes/studydetailes')
})
