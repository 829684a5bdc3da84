import { expect, test, type Page } from '@playwright/test'
import { agree, expectPage, loseAnswer, loseCall, open, tap, top } from './person'
import { enterAsRider } from './rider'

const pay = (page: Page) => page.getByRole('button', { name: '确认付款' }).click()

/** The rider scans the code of a shop. */
async function enterShop(page: Page) {
  await open(page, `trip/pages/index/index?q=${encodeURIComponent('https://a.cn/r?shopId=1001')}`)
  await expectPage(page, 'trip/pages/shop_copy/shop_copy')
}
const SWAP_CARD = 'trip/pages/power-change-times/power-change-times'
const RECORDS = 'trip/pages/give_frequency_records/give_frequency_records'

test('battery swaps are paid once, whatever answer gets lost, and a friend gets some', async ({ page, browser }) => {
  const friend = await (await browser.newContext()).newPage()
  const { phone } = await enterAsRider(friend, 1)
  await enterAsRider(page, 1)
  await enterShop(page)
  await open(page, SWAP_CARD)

  let topUps = 0
  page.on('request', call => void (call.url().endsWith('/trip-api/Recharge') && topUps++))
  async function buy() {
    await page.getByRole('dialog', { name: '购买换电次数' }).getByRole('button', { name: '购买' }).click()
    await agree(page, '你确认选择套餐29.9元10次换电次数吗？')
  }
  // the money has arrived, the purchase has not: the next try pays nothing
  await loseCall(page, '**/purchasePackage')
  await tap(page, '去购买')
  await page.getByRole('radio', { name: /^10次换电次数/ }).click()
  await buy()
  await pay(page)
  await agree(page, '不会重复扣款')
  // now it arrives too, but its answer is lost, and so is the question what has become of it
  await page.route(
    '**/purchasePackage',
    async route => {
      await route.fetch()
      await loseCall(page, '**/BuyElectricity/selectAll')
      await route.abort()
    },
    { times: 1 },
  )
  await buy()
  await agree(page, '请检查网络连接')
  await buy()
  await expect(page.getByText('购买成功')).toBeVisible()
  await expect(top(page).getByText(/剩余换电次数:\s*10\s*次/)).toBeVisible()
  expect(topUps).toBe(1)

  await tap(page, '去转赠')
  await top(page).getByLabel('对方手机号码').fill(phone)
  await tap(page, '全部转赠')
  await loseAnswer(page, '**/OrderFrequencyIncreaseController/add')
  await tap(page, '确认转赠')
  await agree(page, '48个小时')
  await expect(top(page).getByRole('listitem')).toHaveText(/确认领取.*赠送换电次数：\s*10/)
  await page.goBack()
  await agree(page, '您的换电次数为0次')
  await page.goBack()

  await open(friend, SWAP_CARD)
  await tap(friend, /^领取记录\s*1$/)
  await tap(friend, '确认领取')
  await agree(friend, '10次的换电次数')
  await expect(top(friend).getByText('已领取')).toBeVisible()
  await friend.goBack()
  await expect(top(friend).getByText(/剩余换电次数:\s*10\s*次/)).toBeVisible()
  await open(page, `${RECORDS}?title=购买记录`)
  await expect(top(page).getByRole('listitem')).toHaveText(/购买了29.9元10次换电次数/)
})

test('a rider buys a member card, and fills his charging card', async ({ page }) => {
  await enterAsRider(page, 1)
  await open(page, 'trip/pages/service-member-card/service-member-card')
  await agree(page, '您没有任何会员卡记录')
  await tap(page, '立即支付')
  await expect(page.getByText('请先绑定店铺')).toBeVisible()
  await enterShop(page)
  await open(page, 'trip/pages/member-card/member-card')
  await top(page)
    .getByRole('radio', { name: /^朔贝黄金卡/ })
    .click()
  async function order() {
    await tap(page, '立即支付')
    await agree(page, '您选择卡类型是朔贝黄金卡,确认支付1000元吗?')
  }
  // a list that also holds what was ordered and never paid
  await page.route('**/GetMember', call =>
    call.continue({ postData: { ...call.request().postDataJSON(), state: undefined } }),
  )
  await order()
  await page.getByRole('button', { name: '取消' }).click()
  await expect(page.getByText('取消支付或支付发生错误')).toBeVisible()
  await order()
  // the sheet can't say that it was paid
  await loseAnswer(page, '**/pay/settle')
  await pay(page)
  await expect(page.getByText('支付成功')).toBeVisible()
  await open(page, 'trip/pages/service-member-card/service-member-card')
  await expect(top(page).getByText('朔贝黄金卡')).toBeVisible()

  await open(page, 'trip/pages/charging-card/charging-card')
  await tap(page, '去购买')
  await page.getByRole('radio', { name: '50元' }).click()
  await page.getByRole('dialog').getByRole('button', { name: '购买' }).click()
  await agree(page, '你确定选择50元能量卡套餐？')
  await pay(page)
  await expect(top(page).getByText(/充电卡余额:\s*50\s*元/)).toBeVisible()
})
