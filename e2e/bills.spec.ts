import { expect, test, type Page } from '@playwright/test'
import { expectPage, loseAnswer, open, signIn, tap, top } from './person'

const fill = (page: Page, hint: string, text: string) => top(page).getByPlaceholder(hint).fill(text)

/** Pays on the sheet of WeChat what the payment page asks for. */
async function pay(page: Page, amount: string) {
  await expectPage(page, 'shopPage/order/payment')
  await expect(top(page).getByText(amount, { exact: true })).toBeVisible()
  await top(page).getByRole('radio', { name: '微信支付' }).click()
  await tap(page, '确认支付')
  await page.getByRole('button', { name: '确认付款' }).click()
}

/** The one record that there is, and its order. */
async function expectRecord(page: Page, ...words: string[]) {
  const records = top(page).getByRole('listitem')
  await expect(records).toHaveCount(1)
  await records.getByRole('button').click()
  for (const word of words) await expect(top(page)).toContainText(word)
  await expect(top(page)).toContainText(/充值(中|成功)/)
}

test('a household that owes something pays its bill once, although the answer gets lost', async ({ page }) => {
  await signIn(page)
  await open(page, 'communityPage/lifepay/lifepayhome')
  await tap(page, '电费')
  await tap(page, '确认缴费')
  await expect(page.getByText('请输入缴纳户号')).toBeVisible()
  await fill(page, '请输入户号', '0755000036')
  await tap(page, '确认缴费')
  await expect(page.getByText('您的账户欠费，最少缴纳38元')).toBeVisible()
  await fill(page, '请输入金额', '38.209')
  await loseAnswer(page, '**/WaterCoal/Recharge')
  await tap(page, '确认缴费')
  await pay(page, '￥38.20')

  await expectPage(page, 'communityPage/lifepay/lifepayhome')
  await tap(page, '缴费记录')
  await top(page).getByRole('tab', { name: '水费' }).click()
  await expect(top(page).getByText('暂无缴费记录')).toBeVisible()
  await top(page).getByRole('tab', { name: '电费' }).click()
  await expectRecord(page, '￥38.2', '0755000036')
})

test('somebody out of the address book gets credit at the price of his carrier', async ({ page }) => {
  await signIn(page)
  await open(page, 'shopPage/thirdparty/telcharge')
  await top(page).getByRole('radio', { name: '50元话费' }).click()
  await fill(page, '请输入手机号', '14212345678')
  await tap(page, '立即充值')
  await expect(page.getByText('请输入正确格式的手机号')).toBeVisible()

  await tap(page, '通讯录')
  await page.getByRole('button', { name: '允许', exact: true }).click()
  await page.getByRole('dialog', { name: '通讯录' }).getByText('外婆').click()
  await expect(top(page).getByPlaceholder('请输入手机号')).toHaveValue('13800000025')
  await expect(top(page).getByText('广东 深圳 移动')).toBeVisible()
  await top(page).getByRole('button', { name: '立即充值' }).dblclick()
  await pay(page, '￥49.90')

  await expectPage(page, 'shopPage/thirdparty/telcharge')
  await tap(page, '充值记录')
  await expectRecord(page, '￥49.9', '138****0025', '50元')
})

test('a fuel card is topped up once its number and its holder are right', async ({ page }) => {
  await signIn(page)
  await open(page, 'shopPage/thirdparty/refuel')
  await top(page).getByRole('radio', { name: '200元油卡' }).click()
  await tap(page, '立即充值')
  await expect(top(page).getByText('请输入加油卡号')).toBeVisible()
  await fill(page, '请输入油卡卡号', '9000114403000162518')
  await tap(page, '立即充值')
  await expect(top(page).getByText('请输入持卡人姓名')).toBeVisible()
  await fill(page, '请输入持卡人姓名', '王小明')
  await fill(page, '请输入持卡人手机号', '13800138000')
  await tap(page, '立即充值')
  await expect(page.getByText('该卡不是中石化加油卡，请核对卡号')).toBeVisible()
  await fill(page, '请输入油卡卡号', '1000114403000162518')
  await tap(page, '立即充值')
  await pay(page, '￥198.00')

  await expectPage(page, 'shopPage/thirdparty/refuel')
  await tap(page, '充值记录')
  await expectRecord(page, '￥198', '1000 **** **** 2518')
})
