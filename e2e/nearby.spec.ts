import { expect, type Page, test } from '@playwright/test'
import { agree, expectPage, go, holdCalls, loseAnswer, open, pay, signIn, tap, top } from './person'

const shops = (page: Page) => top(page).getByRole('link')
const search = async (page: Page, term: string) => {
  await top(page).getByRole('textbox').fill(term)
  await top(page).getByRole('textbox').press('Enter')
}

test('a person finds shops around himself, by a word and in another city', async ({ page, context }) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ longitude: 114.0529, latitude: 22.5461 })
  // the city is named when the list is there already, which stays as it is
  const release = await holdCalls(page, '**/regeo?**')
  let lists = 0
  page.on('request', request => void (lists += Number(request.url().includes('GetShopList'))))
  await signIn(page)
  await open(page, 'navPage/localityPage/index')
  await expect(shops(page).first()).toContainText(/老街重庆火锅\s*4\.8分\s*￥86\/人\s*火锅\s*0\.\d\dkm/)
  await expect(top(page).getByText('定位中')).toBeVisible()
  release()
  await expect(top(page).getByRole('button', { name: '深圳市' })).toBeVisible()
  expect(lists).toBe(1)

  await tap(page, '点击搜索您想要的商店')
  await search(page, '火锅#')
  await expect(page.getByText('不能输入特殊字符或表情')).toBeVisible()
  await search(page, ' 火锅 ')
  await expectPage(page, 'navPage/localityPage/index')
  await expect(shops(page)).toHaveText([/老街重庆火锅/, /渔湾海鲜火锅/, /牛油小院/])

  await tap(page, '深圳市')
  await search(page, 'SH')
  await expect(page.getByText('抱歉!暂未该城市')).toBeVisible()
  await search(page, 'beijing')
  await tap(page, '北京')
  await expect(shops(page)).toHaveText([/胡同铜锅涮肉/])
  await tap(page, '火锅')
  await expect(top(page).getByRole('listitem')).toHaveText(['火锅'])
  await page.goBack()
  await expect(top(page).getByRole('button', { name: '北京' })).toBeVisible()
})

test('a person looks through the kinds of shops, and one that is tapped late stays out of the list', async ({
  page,
  context,
}) => {
  await signIn(page)
  await open(page, 'navPage/playPage/libertinism')
  await expect(page.getByText('获取地址失败，请确认是否开启GPS定位！')).toBeVisible()
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ longitude: 114.0529, latitude: 22.5461 })
  await tap(page, '重新定位')
  await expect(shops(page)).toHaveCount(10)

  // the response for the first tab arrives last
  let release = () => {}
  const held = new Promise<void>(resolve => (release = resolve))
  await page.route('**/GetShopList', async route => {
    if (route.request().postDataJSON().isRecommended) await held
    await route.continue()
  })
  await top(page).getByRole('tab', { name: '推荐' }).click()
  await top(page).getByRole('tab', { name: '全部' }).click()
  await expect(shops(page).nth(1)).toContainText('街角煎饼铺子')
  const late = page.waitForResponse('**/GetShopList')
  release()
  await (await late).finished()
  await page.waitForTimeout(100)
  await expect(shops(page).nth(1)).toContainText('街角煎饼铺子')
  const last = shops(page).filter({ hasText: '牛油小院' })
  const toBottom = () => top(page).evaluate(list => list.scrollTo(0, list.scrollHeight))
  await expect(async () => {
    await toBottom()
    await expect(last).toBeInViewport({ timeout: 100 })
  }).toPass()

  await tap(page, '烧烤')
  await expect(top(page).getByRole('heading', { name: '烧烤' })).toBeVisible()
  await expect(shops(page)).toHaveText([/老灶台炭火烤串/, /深夜烤鱼铺/])
  await page.goBack()
  await toBottom()
  await expect(last).toBeInViewport()
})

test('a set meal loses a coupon that it no longer reaches, and is found among the orders when the response gets lost', async ({
  page,
}) => {
  await signIn(page)
  await go(page, 'navPage/localityPage/shopDetails?shopId=n2')
  const coupon = top(page).getByRole('article').filter({ hasText: '满40元可减' })
  await coupon.getByRole('button', { name: '领取' }).click()
  await expect(coupon).toContainText('已领取')
  await top(page).getByRole('link').filter({ hasText: '招牌牛肉面单人餐' }).click()
  await tap(page, '立即抢购')
  const total = (sum: string) => expect(top(page).getByText(`合计：￥${sum}`, { exact: true })).toBeVisible()
  await total('32')
  // nothing is asked for while the field is empty
  const asked: unknown[] = []
  page.on('request', call => {
    if (call.url().includes('SetMealConfirmOrder')) asked.push(call.postDataJSON().quantity)
  })
  const quantity = top(page).getByLabel('数量', { exact: true })
  await quantity.fill('')
  await page.waitForTimeout(700)
  await quantity.fill('3')
  await quantity.blur()
  await total('96')
  expect(asked).toEqual([3])
  await quantity.fill('1')
  await tap(page, '增加')
  await total('64')
  await tap(page, '优惠券')
  const own = top(page).getByRole('article').filter({ hasText: '全场通用券' })
  await own.getByRole('button', { name: '使用', exact: true }).click()
  await total('56')
  await tap(page, '减少')
  await expect(page.getByText('订单未满40元，不能使用优惠券')).toBeVisible()
  await tap(page, '优惠券 ￥8')
  await expect(own).toContainText('不可用原因：未到达满减')
  await tap(page, '取消使用')
  await tap(page, '返回')
  await total('32')

  await loseAnswer(page, '**/AddSetMealOrders')
  await tap(page, '提交订单')
  await agree(page, '没有收到结果')
  await expect(top(page).getByRole('article')).toHaveCount(1)
  await tap(page, '付款')
  await pay(page, 32)
  await expect(top(page).getByText('待使用').last()).toBeVisible()
})
