import { expect, type Page, test } from '@playwright/test'
import { expectPage, go, open, signIn, top } from './person'

const flashSale = 'navPage/localityPage/rushtime?tionActivityId=flash'
const goods = (page: Page) => top(page).getByRole('link')
const back = (page: Page) => top(page).getByRole('button', { name: '返回' }).click()

test('a shopper follows the flash sale, and hears of its end when he is back on the page', async ({ page }) => {
  await signIn(page)
  // the turn may end between the two pages
  await expect(async () => {
    await go(page, flashSale)
    const first = goods(page).filter({ hasText: '抢购中' }).first()
    const [price] = /¥[\d.]+/.exec((await first.textContent({ timeout: 3000 }))!)!
    await first.click()
    await expect(top(page).getByText('限时抢购', { exact: true })).toBeVisible({ timeout: 3000 })
    await expect(top(page).getByText(price.replace('¥', '￥')).first()).toBeVisible({ timeout: 1000 })
  }).toPass()

  await page.route(
    '**/Promotion/GetPromotionTime',
    async route => {
      const answer = await (await route.fetch()).json()
      answer.Data[0].EndTime = '00:00:02'
      await route.fulfill({ json: answer })
    },
    { times: 1 },
  )
  await go(page, flashSale)
  await top(page).getByRole('tab', { name: '即将开始' }).last().click()
  await expect(goods(page).first()).toContainText('未开抢')
  await goods(page).first().click()
  await expect(top(page).getByText(/^今日\d\d:\d0开抢$/)).toBeVisible()
  await page.waitForTimeout(2500)
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
  await back(page)
  await expect(page.getByRole('alertdialog')).toContainText('很抱歉，该时段活动结束啦~')
  await page.getByRole('button', { name: '确定' }).click()
  await expect(top(page).getByRole('tab', { name: '抢购中' })).toHaveAttribute('aria-selected', 'true')
  await expect(goods(page).first()).toContainText(/抢购中|已抢完/)
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
})

test('activities stand as they were when the server is gone, and go on from their start when it is back', async ({
  page,
}) => {
  await open(page, 'navPage/localityPage/activity-list')
  // special offers show their own price on their page alone
  await top(page).getByRole('tab', { name: '服饰鞋包' }).click()
  const special = goods(page).filter({ hasText: '双肩背包' })
  await expect(special).toContainText(/170\s*会员价/)
  await special.click()
  await expect(top(page).getByText('超值特价')).toBeVisible()
  await back(page)
  await top(page).getByRole('tab', { name: '食品生鲜' }).click()
  await top(page).getByText('流心月饼礼盒').click()
  await expect(page.getByText('该商品已经抢光了')).toBeVisible()

  await page.route('**/api/CommonActivity/**', route => route.abort())
  await page.reload()
  await expect(top(page).getByText('流心月饼礼盒')).toBeVisible()
  await expect(top(page).getByRole('tab', { name: '食品生鲜' })).toBeVisible()
  await page.unroute('**/api/CommonActivity/**')
  await top(page).getByRole('button', { name: '重新加载' }).click()
  await expect(goods(page).first()).toContainText('头戴式无线降噪耳机')
  await expect(goods(page)).toHaveCount(10)
})

test('specials lead home, and the partner’s goods into his app or to his page', async ({ page }) => {
  await signIn(page)
  await top(page).getByRole('heading', { name: '特价专区' }).click()
  await expect(top(page).getByRole('heading', { name: '天天特价' })).toBeVisible()
  await goods(page).first().click()
  await expect(top(page).getByText('超值特价')).toBeVisible()
  await back(page)
  await top(page).getByRole('button', { name: '天天特价' }).click()
  await expectPage(page, 'pages/pageTab/home')

  await go(page, 'navPage/JD/index')
  await top(page).getByRole('tab', { name: '超市' }).click()
  await top(page).getByText('希腊风味奶酪块').click()
  await expect(page.getByText(/^openApp\.jdMobile:/)).toBeVisible()
  await page.getByRole('button', { name: '已打开' }).click()
  await go(page, 'navPage/JD/webView')
  await expect(page.frameLocator('iframe').getByText('希腊风味奶酪块')).toBeVisible()
  await back(page)
  await top(page).getByText('希腊风味奶酪块').click()
  await page.getByRole('button', { name: '没有安装该应用' }).click()
  await expect(page).toHaveURL(/services\/rebates/)
})
