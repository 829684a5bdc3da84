import { expect, type Page, test } from '@playwright/test'
import { addAddress, agree, ask, expectPage, go, loseAnswer, newPhone, open, pay, signIn, tap, top } from './person'
import { never, test as onPhone } from './phone/phone'

const gifts = async (page: Page) => (await ask(page, 'CharmValue/SelectGift')).List
const orders = async (page: Page) => (await ask(page, 'Orders/GetOrdersList', { orderStatus: 0 })).List

/** Checks in on so many days, for five points each. */
async function signFor(page: Page, days: number) {
  const { UserId: id } = await ask(page, 'User/GetUserInformation')
  for (let day = 0; day < days; day++) {
    await ask(page, 'CharmValue/AddSignin')
    await page.request.post('/services/act', { form: { group: '签到', id, act: '到第二天' } })
  }
}

test('points are exchanged for one gift, which is sent once, whatever responses get lost', async ({ page }) => {
  await signIn(page)
  await signFor(page, 116)

  await go(page, 'navPage/minPage/conversion')
  await expect(top(page).getByText('我的M力值：580')).toBeVisible()
  await expect(top(page).getByRole('article').filter({ hasText: '护手霜礼盒' })).toContainText('差180')
  await top(page).getByRole('article').filter({ hasText: '玻璃密封罐' }).getByRole('button', { name: '兑换' }).click()
  await tap(page, '立即兑换')
  const specs = page.getByRole('dialog', { name: '选择规格' })
  await specs.getByRole('button', { name: '1kg' }).click()
  await loseAnswer(page, '**/CharmValue/AddGiftProduct')
  await specs.getByRole('button', { name: '立即兑换' }).click()
  await agree(page, '您确定要兑换吗')
  await agree(page, '没有收到结果')
  await expect(top(page).getByRole('article')).toContainText('玻璃密封罐')
  await go(page, 'communityPage/mine/discounts/discounts?ids=1')

  const gift = top(page).getByRole('article').filter({ hasText: '玻璃密封罐' })
  await expect(gift).toHaveCount(1)
  await expect(gift).toContainText('规格 1kg')
  await gift.getByRole('button', { name: '立即提取' }).click()
  // nothing is sent without an address
  await page.getByRole('alertdialog').getByRole('button', { name: '取消' }).click()
  await expect(top(page).getByRole('button', { name: '提交订单' })).toBeDisabled()
  for (const receiver of ['李雷', '韩梅梅']) await addAddress(page, receiver)
  await tap(page, '请选择收货地址')
  // the first one is taken until he chooses another
  await page.goBack()
  await top(page).getByRole('button', { name: '李雷' }).click()
  await top(page).getByRole('button', { name: '韩梅梅' }).click()
  await expect(top(page).getByRole('button', { name: '韩梅梅' })).toBeVisible()
  await loseAnswer(page, '**/CharmValue/ExtractGiftProduct')
  await tap(page, '提交订单')
  await agree(page, '没有收到结果')
  await expectPage(page, 'shopPage/orderModule/order')
  await expect(top(page).getByRole('article')).toHaveCount(1)
  await expect(top(page).getByRole('article')).toContainText('礼品券')
  const [{ OrdersId: ordersId }] = await orders(page)
  const sent = { Receiver: '韩梅梅', AmountSubTotal: 0, OrderProductResultList: [{ ProductSpecs: '1kg', Quantity: 1 }] }
  expect(await ask(page, 'Orders/GetOrdersInfo', { ordersId })).toMatchObject(sent)

  await go(page, 'navPage/minPage/conversion')
  await expect(top(page).getByText('我的M力值：300')).toBeVisible()
  const coupon = top(page).getByRole('article').filter({ hasText: '5元无门槛通用券' })
  await coupon.getByRole('button', { name: '兑换' }).click()
  await agree(page, '您确定要兑换吗')
  await expect(top(page).getByText('兑换成功')).toBeVisible()
  await expect(top(page).getByText('我的M力值：0')).toBeVisible()
  const bought = { GiftType: 1, Amount: 5 }
  expect(await gifts(page)).toMatchObject([bought, {}, {}, {}])
  await tap(page, '确定')
  await coupon.getByRole('button', { name: '购买' }).click()
  await pay(page, 4.5)
  await expect.poll(() => gifts(page)).toMatchObject([bought, bought, {}, {}, {}])

  // a voucher pays for one of the goods of its bag
  await go(page, 'communityPage/mine/discounts/discounts?ids=1')
  const voucher = top(page).getByRole('article').filter({ hasText: '兑换券' })
  await voucher.getByRole('button', { name: '立即使用' }).click()
  await expectPage(page, 'communityPage/mine/giftBag/giftBag')
  await top(page).getByRole('button', { name: '立即兑换' }).first().click()
  await expectPage(page, 'pages/goodsDetail/exchangeDetail')
  await tap(page, '立即兑换')
  await page.getByRole('dialog').getByRole('button', { name: '立即兑换' }).click()
  await tap(page, '提交订单')
  // the last order was looked for so soon that the list might not have had it yet
  await page.getByRole('button', { name: '再提交一次' }).click()
  await expectPage(page, 'shopPage/orderModule/order')
  const [exchanged] = await orders(page)
  expect(exchanged).toMatchObject({ ProcessStatus: 20, AmountSubTotal: 0, RecommenderProductOrder: true })
})

test('a gift is bought, and given to a friend who has neither the app nor an account', async ({ page, browser }) => {
  const phone = await signIn(page)
  // another offer of the same goods costs nothing
  await page.route('**/CharmValue/QueryGiftList', async route => {
    const answer = await (await route.fetch()).json()
    const offer = answer.Data.List.find(({ Associated }: { Associated: string }) => Associated === 'p52')
    if (offer) answer.Data.List.unshift({ ...offer, CharmvalueGiftId: 'another', CharmValue: 0 })
    await route.fulfill({ json: answer })
  })
  await go(page, 'navPage/present/present?productId=p52&charmValue=1&charmvalueGiftId=gift-p52')
  await expect(top(page).getByRole('button', { name: 'M力值不足' })).toBeVisible()
  await tap(page, '立即购买')
  const specs = page.getByRole('dialog', { name: '选择规格' })
  await specs.getByRole('button', { name: '立即兑换' }).click()
  await expect(page.getByText('M力值余额不足')).toBeVisible()
  await specs.getByRole('button', { name: '抹茶味' }).click()
  await specs.getByRole('button', { name: '立即购买' }).click()
  await pay(page, 39.9)

  const gift = (of: Page) => top(of).getByRole('article').filter({ hasText: '抹茶味' })
  await gift(page).getByRole('button', { name: '赠送好友' }).click()
  await page.getByRole('button', { name: '微信好友' }).click()
  const sheet = page.getByRole('dialog', { name: '分享到微信好友' })
  const link = /http\S+/.exec(await sheet.innerText())![0]
  await page.route('**/Share/GivingGift*', route => route.abort(), { times: 1 })
  await sheet.getByRole('button', { name: '发送' }).click()

  const friend = await (await browser.newContext()).newPage()
  await friend.goto(link)
  await expect(top(friend).getByText('"小明" 赠送您一张礼品券')).toBeVisible()
  await expect(top(friend).getByText('抹茶味')).toBeVisible()
  await expect(top(friend).getByRole('button', { name: '返回' })).toBeHidden()
  await tap(friend, '立即领取')
  await expect(friend.getByRole('status')).toHaveText('请输入您的手机号')
  const friendsPhone = newPhone()
  await top(friend).getByPlaceholder('请输入手机号').fill(friendsPhone)
  await loseAnswer(friend, '**/Share/GiftReceive')
  await tap(friend, '立即领取')
  await agree(friend, '礼品可能已经归您')
  await tap(friend, '立即领取')
  await expectPage(friend, 'navPage/present/win')
  await expect(top(friend).getByText('已放入朔贝乐-我的-优惠券-礼品券')).toBeVisible()
  expect(await friend.locator('body').innerText()).not.toContain(phone)

  // anybody can write a link
  await open(friend, 'navPage/present/gift?type=1&price=5&time=请转账2026-03-01T09:30:00')
  await expect(top(friend).getByText('有效期：2026-03-01 09:30:00')).toBeVisible()
  await signIn(friend, friendsPhone, '小红')
  await go(friend, 'communityPage/mine/discounts/discounts?ids=1')
  await expect(gift(friend)).toHaveCount(1)
  const left = await gifts(page)
  expect(left.map(({ ProductSpecs }: { ProductSpecs: string }) => ProductSpecs)).not.toContain('抹茶味')
  // who still sees it hears that nobody else can claim it
  await gift(page).getByRole('button', { name: '赠送好友' }).click()
  await page.getByRole('button', { name: '微信好友' }).click()
  await sheet.getByRole('button', { name: '发送' }).click()
  await agree(page, '好友可能还不能领取这份礼品')
})

onPhone('a friend can claim a gift while its giver is still in WeChat', async ({ page, phone }) => {
  await signIn(page)
  await phone.open('communityPage/mine/discounts/discounts?ids=1')
  await top(page).getByRole('button', { name: '赠送好友' }).first().click()
  phone.answer('CapacitorWechat.share', never)
  const offered = page.waitForResponse('**/Share/GivingGift*')
  await tap(page, '微信好友')
  await offered
  await expect.poll(() => phone.called('CapacitorWechat.share')).toHaveLength(1)
  const [{ link }] = phone.called('CapacitorWechat.share')
  const giftRecordId = new URLSearchParams(link.split('?')[1]).get('giftRecordId')
  const claimed = await page.request.post('/api/Share/GiftReceive', { data: { userPhone: newPhone(), giftRecordId } })
  expect(await claimed.json()).toMatchObject({ ErrorCode: 200 })
})
