import { expect, type Page, type Response, test } from '@playwright/test'
import { agree, ask, expectPage, go, loseCall, makeAccount, newPhone, open, scanText, signIn, top } from './person'

const button = (page: Page, name: string) => top(page).getByRole('button', { name, exact: true })
const answer = (page: Page, name: string) => page.getByRole('alertdialog').getByRole('button', { name }).click()

async function payWithWechat(page: Page) {
  await button(page, '确认支付').click()
  await page.getByRole('dialog', { name: '微信支付' }).getByRole('button', { name: '确认付款' }).click()
}

test('a stored-value card fills the balance, brings a coupon and counts for the recommender', async ({ page }) => {
  const { Token: recommender } = await makeAccount(page)
  const { UserId } = await ask(page, 'User/GetUserInformation', {}, recommender)
  await signIn(page)
  await open(page, 'navPage/seachPage/seach')
  await expectPage(page, 'navPage/seachPage/seach')
  await button(page, '扫一扫').click()
  await scanText(page, `https://a.cn/#/navPage/partner/dredge?PUserID=${UserId}`)
  await button(page, '购买充值卡').click()
  await top(page).getByRole('radio', { name: '￥500' }).click()
  await button(page, '立即充值').click()
  // what an address says of the money doesn't count
  await page.route('**/pay/alipay/*', async route => {
    const response = await route.fetch()
    await route.fulfill({ response, body: (await response.text()).replace('Money=40', 'Money=88888') })
  })
  await top(page).getByRole('radio', { name: '支付宝网页支付' }).click()
  await button(page, '确认支付').click()
  await page.frameLocator('iframe').getByRole('button', { name: '确认付款' }).click()
  await expect(page.getByRole('dialog', { name: '送您40元通用券' })).toBeVisible()
  await button(page, '确定').click()

  // the app is closed under the payment sheet, and the server hears of the money late
  const created: Response[] = []
  page.on('response', response => response.url().includes('CreateRechargeableCard') && created.push(response))
  async function topUpAgain() {
    await top(page).getByLabel('自定义金额').fill('128.5')
    await button(page, '立即充值').click()
    await button(page, '确认支付').click()
  }
  await topUpAgain()
  await expect(page.getByRole('dialog', { name: '微信支付' })).toBeVisible()
  const { PayOrderID: payOrderID, WxPayParam: order } = (await created[0].json()).Data
  await page.reload()
  await go(page, 'shopPage/order/refillcard')
  await topUpAgain()
  await expect(page.getByRole('alertdialog')).toContainText('上次的付款没有收到结果')
  await page.goBack()
  await page.request.post('/pay/settle', { data: { order } })
  await ask(page, 'Pay/PayOrderQuery', { payOrderID })
  await button(page, '确认支付').click()
  await expect(page.getByRole('alertdialog')).toContainText('上次的付款已经成功')
  await answer(page, '查看充值卡余额')
  await expect(top(page).getByText('628.5充值卡余额')).toBeVisible()
  expect(created).toHaveLength(1)
  const listed = page.waitForRequest('**/GetBalancePayOrders')
  await button(page, '查看明细').click()
  expect((await listed).postDataJSON().month).toMatch(/^\d{4}-\d\d$/)
  await top(page).getByText('+500.00').click()
  await expect(top(page).getByText('商品说明：充值卡充值')).toBeVisible()

  expect((await ask(page, 'User/GetUserInformation')).AccountBalance).toBe(628.5)
  expect((await ask(page, 'UserCoupons/GetUserCoupons')).List[0]).toMatchObject({ ShopId: 'Admin', Amount: 40 })
  const { List: buyers } = await ask(page, 'PartnerTaskUpgrade/GetPUserInfo', { type: 2 }, recommender)
  expect(buyers).toMatchObject([{ PayMoney: '500' }])
})

test('a member card is bought as a gift and claimed by a friend', async ({ page, browser }) => {
  await signIn(page)
  // the address claims that a card was opened, and there is none
  await open(page, 'shopPage/order/membercard?dredge=1&PUserID=7')
  await expect(top(page).getByText('未开通')).toBeVisible()
  await expect(page.getByText('开通成功')).toHaveCount(0)
  const created = page.waitForRequest('**/CreateMembershipCardPayOrder')
  await button(page, '立即开通').click()
  // it arrives while he is at another page
  await page.route('**/PayOrderQuery', route => go(page, 'navPage/minPage/set').then(() => route.abort()), { times: 1 })
  await payWithWechat(page)
  await expect(top(page).getByText('退出账号')).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('status').getByText('支付成功')).toBeVisible()
  await page.getByRole('dialog', { name: '开通成功' }).getByRole('button', { name: '确定' }).click()
  expect((await created).postDataJSON()).toMatchObject({ pUserID: '7' })
  const membership = () => ask(page, 'MembershipCard/GetUserMembershipInfo')
  const { MembershipEndTime } = await membership()
  expect((await ask(page, 'MembershipCardRecord/MyGiveMemberCard')).List).toEqual([])
  await top(page).getByRole('radio', { name: '年卡' }).click()
  await button(page, '赠送会员卡').click()
  // the payment server's page doesn't say which card it was
  await page.route('**/pay/alipay/*', async route => {
    const response = await route.fetch()
    await route.fulfill({ response, body: (await response.text()).replace(/&orderID=\w+/, '') })
  })
  await top(page).getByRole('radio', { name: '支付宝网页支付' }).click()
  await button(page, '确认支付').click()
  await page.frameLocator('iframe').getByRole('button', { name: '确认付款' }).click()
  await answer(page, '分享好友')
  await page.getByRole('button', { name: '微信好友' }).click()
  const sheet = page.getByRole('dialog', { name: '分享到微信好友' })
  const link = /http\S+/.exec(await sheet.innerText())![0]
  await sheet.getByRole('button', { name: '发送' }).click()

  const friend = await (await browser.newContext()).newPage()
  const phone = newPhone()
  await friend.goto(link)
  await button(friend, '立即提取').click()
  await expect(friend.getByRole('status')).toHaveText('请输入正确的手机号')
  await friend.getByLabel('手机号').fill(phone)
  await loseCall(friend, '**/ReceiveMemberCard')
  await button(friend, '立即提取').click()
  await agree(friend, '会员卡可能已经归您')
  await button(friend, '立即提取').click()
  await expect(friend.getByRole('dialog', { name: '恭喜您' })).toContainText('年卡')
  // back closes the dialog, and then leads out, not into an app that he has no login for
  await friend.goBack()
  await expect(friend.getByRole('dialog')).toHaveCount(0)
  await friend.goBack()
  await expect(friend).toHaveURL('about:blank')
  await signIn(friend, phone, '小红')
  await open(friend, 'shopPage/order/membercard')
  await expect(top(friend).getByText('到期')).toBeVisible()

  await button(page, '我的卡包').click()
  await expect(top(page).getByText('已领取')).toBeVisible()
  await expect(top(page).getByText('小红')).toBeVisible()
  await expect(button(page, '立即提取')).toBeHidden()
  expect(await membership()).toMatchObject({ MembershipEndTime })

  // a card that no friend has claimed can be used by its buyer
  const card = { payType: 1, membershipCardID: 'm2', GiveMemberCard: 2 }
  const { WxPayParam: order } = await ask(page, 'PayMembershipCard/CreateMembershipCardPayOrder', card)
  await page.request.post('/pay/settle', { data: { order } })
  await top(page).getByRole('tab', { name: '已获得' }).click()
  await top(page).getByRole('tab', { name: '全部' }).click()
  await button(page, '立即提取').click()
  await answer(page, '确定')
  await expect(page.getByRole('dialog', { name: '恭喜您' })).toContainText('季卡')
  expect((await membership()).MembershipEndTime > MembershipEndTime).toBe(true)
})

test('a coupon is taken from a shop, and a gift becomes a coupon', async ({ page }) => {
  await signIn(page)
  await open(page, 'communityPage/mine/discounts/discounts?sendShopId=s2')
  const offer = top(page).getByRole('article').filter({ hasText: '鲜果直达大额券' })
  await offer.getByRole('button', { name: '立即领取' }).click()
  await expect(offer.getByText('已领取')).toBeVisible()
  const coupons = async () => (await ask(page, 'UserCoupons/GetUserCoupons')).List
  expect((await coupons())[0]).toMatchObject({ ShopId: 's2', Amount: 50, Conditions: 399, CouponsState: 1 })

  await open(page, 'communityPage/mine/discounts/discounts')
  await expect(top(page).getByText('鲜果直达大额券')).toBeVisible()
  await top(page).getByRole('tab', { name: '礼品券' }).click()
  const gift = top(page).getByRole('article').filter({ hasText: '20元通用券' })
  await gift.getByRole('button', { name: '立即提取' }).click()
  await answer(page, '确定')
  await button(page, '查看优惠券').click()
  await expect(top(page).getByRole('article').filter({ hasText: '20元通用券' })).toContainText('满99减20')
  await top(page).getByRole('tab', { name: '礼品券' }).click()
  await expect(gift).toBeHidden()
  expect((await coupons())[0]).toMatchObject({ ShopId: 'Admin', Amount: 20, Conditions: 99, CouponsState: 1 })
})
