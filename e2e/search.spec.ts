import { expect, type Page, test } from '@playwright/test'
import { expectPage, open, signIn, top } from './person'

const cards = (page: Page) => top(page).getByRole('link')
const terms = (page: Page) => top(page).getByRole('listitem')
const search = async (page: Page, term: string) => {
  await top(page).getByRole('textbox').fill(term)
  await top(page).getByRole('textbox').press('Enter')
}
const prices = async (page: Page) =>
  (await cards(page).allTextContents()).map(text => Number(/￥\s*([\d.\s]+)/.exec(text)![1].replace(/\s/g, '')))

test('a shopper searches, sorts the results and searches again from the history', async ({ page }) => {
  await open(page, 'navPage/seachPage/seach')
  await search(page, 'a@b')
  await expect(page.getByText('不能输入特殊字符或表情')).toBeVisible()
  await search(page, ' 水果 ')
  await expect(top(page).getByRole('textbox')).toHaveValue('水果')
  await expect(cards(page)).toHaveCount(13)

  for (const sign of [-1, 1]) {
    const answer = page.waitForResponse('**/SearchByClassId')
    await top(page).getByRole('button', { name: '价格' }).click()
    await answer
    await expect(cards(page)).toHaveCount(13)
    const shown = await prices(page)
    expect(shown).toEqual([...shown].sort((a, b) => sign * (a - b)))
  }

  await top(page).getByRole('button', { name: '分类' }).click()
  await top(page).getByRole('button', { name: '食品生鲜' }).click()
  await top(page).getByRole('button', { name: '休闲零食' }).click()
  await expect(top(page).getByText('暂无搜索结果～')).toBeVisible()

  await search(page, '100%坚果')
  await top(page).getByRole('button', { name: '返回' }).click()
  await expect(terms(page)).toHaveText(['100%坚果', '水果'])
  await terms(page).getByText('水果').click()
  await expect(cards(page)).toHaveCount(13)
  await page.goBack()
  await expect(terms(page)).toHaveText(['水果', '100%坚果'])
  await top(page).getByRole('button', { name: '清空' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(terms(page)).toHaveCount(0)
})

test('a term that only matches shops opens them, with or without a position', async ({ page, context }) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ longitude: 114.05, latitude: 22.54 })
  await open(page, 'navPage/seachPage/seachcommodity?searchValue=鲜果直达')
  await expect(cards(page)).toHaveText([/鲜果直达\s*平台店铺/])
  await search(page, '手冲咖啡')
  await expect(cards(page)).toHaveText([/豆蔻手冲咖啡\s*4\.9分\s*¥32\/人\s*咖啡\s*\d\.\d\dkm/])
  await top(page).getByRole('button', { name: '平台店铺' }).click()
  await expect(top(page).getByText('暂无搜索结果～')).toBeVisible()

  await context.clearPermissions()
  await page.reload()
  await expect(page.getByText('获取地址失败，请确认是否开启GPS定位！')).toBeVisible()
  await search(page, '重庆火锅')
  await expect(cards(page)).toHaveText([/老街重庆火锅.*¥86\/人\s*火锅$/s])
})

test('a stale response to an earlier search is not shown', async ({ page }) => {
  let release = () => {}
  const held = new Promise<void>(resolve => (release = resolve))
  await page.route('**/SearchByClassId', async route => {
    if (route.request().postDataJSON().search.keyWord === '耳机') await held
    await route.continue()
  })
  const asked = page.waitForRequest('**/SearchByClassId')
  await open(page, 'navPage/seachPage/seachcommodity?searchValue=耳机')
  await asked
  await search(page, '丹东')
  await expect(cards(page)).toHaveText([/丹东99草莓/])
  const late = page.waitForResponse('**/SearchByClassId')
  release()
  await late
  await page.waitForTimeout(100)
  await expect(cards(page)).toHaveText([/丹东99草莓/])
})

test('the list of goods loses no row to a failed page, and keeps its scroll position', async ({ page }) => {
  let failures = 0
  await page.route('**/Product/QueryProductList', route =>
    route.request().postDataJSON().pageIndex === 2 && !failures++
      ? route.fulfill({ json: { ErrorCode: 500, Data: null, Msg: '' } })
      : route.continue(),
  )
  const first = page.waitForResponse('**/Product/QueryProductList')
  await open(page, 'navPage/livePage/goodsList')
  const { TotalCount } = (await (await first).json()).Data
  const toBottom = () => top(page).evaluate(list => list.scrollTo(0, list.scrollHeight))
  await expect(cards(page)).toHaveCount(10)
  await toBottom()
  await top(page).getByText('出错啦，点击重试').click()
  await expect(cards(page).nth(10)).toBeVisible()
  await expect(async () => {
    await toBottom()
    await expect(top(page).getByText('没有更多数据了')).toBeVisible({ timeout: 100 })
  }).toPass()
  // only the rows near the screen are in the document
  const names = new Set<string>()
  await expect(async () => {
    for (const name of await cards(page).getByRole('heading').allTextContents()) names.add(name)
    await top(page).evaluate(list => list.scrollBy(0, -1000))
    expect(names.size).toBe(TotalCount)
  }).toPass({ intervals: [50] })

  const card = cards(page).nth(12)
  await card.scrollIntoViewIfNeeded()
  const place = () => top(page).evaluate(list => list.scrollTop)
  const before = await place()
  expect(before).toBeGreaterThan(1000)
  await card.click()
  await expectPage(page, 'pages/goodsDetail/goodsDetail')
  await page.goBack()
  await expectPage(page, 'navPage/livePage/goodsList')
  expect(await place()).toBe(before)
})

test('the browse task is rewarded once a day', async ({ page }) => {
  await signIn(page)
  await page.clock.install()
  const task = top(page).getByRole('complementary', { name: '浏览任务' })
  for (const shown of ['奖励已发放', '20s']) {
    await page.evaluate(() => (location.hash = '#/navPage/livePage/goodsList?type=isTask'))
    await expect(task).toContainText('滑动浏览')
    await expect(cards(page)).not.toHaveCount(0)
    const answer = page.waitForResponse('**/CharmValueRecord/ShoppingMall')
    for (let second = 0; second < 22; second++) {
      await top(page).evaluate((list, place) => list.scrollTo(0, place), 20 + (second % 2) * 20)
      await page.clock.runFor(1000)
    }
    await answer
    await expect(task).toContainText(shown)
    await page.goBack()
  }
})
