import { expect, test } from '@playwright/test'
import { agree, expectPage, loseAnswer, open, tap, top } from './person'
import { act, enterWithBattery } from './rider'

test('a rider tops up and withdraws, each once, whatever answer gets lost', async ({ page }) => {
  const { phone, battery } = await enterWithBattery(page)
  const sent: string[] = []
  page.on('request', call => void sent.push(`${new URL(call.url()).pathname}?${call.postData()}`))
  const calls = (path: string) => sent.filter(call => call.startsWith(`/trip-api${path}?`))

  // nothing is paid out while a deposit is held, or when the server doesn't say that there is none
  const expectNone = () => expect(top(page).getByText('可提现余额').locator('..')).toHaveText('可提现余额0')
  await page.route('**/Prepaid', route => route.fulfill({ json: { state: 'success', data: { payment: 5 } } }), {
    times: 1,
  })
  await open(page, 'trip/pages/WalletService/WalletService')
  await expectNone()
  await page.reload()
  await expectNone()
  await expect(top(page).getByText('可消费金额').locator('..')).toHaveText('可消费金额261')

  // an amount that he has typed or chosen stays when the price of his package comes late
  async function openWithoutPrice() {
    await page.route('**/OrderList', route => route.fulfill({ json: { msg: '订单查询繁忙' } }))
    await tap(page, '自助充值')
    await expect(top(page).getByText('订单查询繁忙')).toBeVisible()
    await page.unroute('**/OrderList')
  }
  await openWithoutPrice()
  const typed = top(page).getByPlaceholder('请输入自定义金额')
  await typed.fill('66')
  await tap(page, '重新加载')
  const usual = top(page).getByRole('radio', { name: '当前套餐 139元' })
  await expect(usual).toBeVisible()
  await expect(typed).toHaveValue('66')
  await page.goBack()
  await openWithoutPrice()
  const least = top(page).getByRole('radio', { name: '5元', exact: true })
  await least.click()
  await tap(page, '重新加载')
  await expect(usual).toBeVisible()
  await expect(least).toBeChecked()
  await page.goBack()
  await tap(page, '自助充值')
  await expect(usual).toBeChecked()
  await least.click()
  await tap(page, '微信支付')
  await agree(page, '您确认充值金额为5元?')
  await page.getByRole('button', { name: '取消' }).click()
  await expect(page.getByText('取消支付或支付发生错误')).toBeVisible()

  await top(page).getByRole('tab', { name: '租电池' }).click()
  await tap(page, /^1.5元.*分时/)
  for (const [length, price] of [
    ['2小时', '3元'],
    ['3小时', '4.5元'],
  ]) {
    await tap(page, /^自定义租期/)
    await page.getByRole('button', { name: length, exact: true }).click()
    await page.getByRole('button', { name: '确认' }).click()
    await expect(top(page).getByRole('radio', { name: `当前套餐 ${price}` })).toBeChecked()
  }
  await loseAnswer(page, '**/pay/settle')
  await tap(page, '微信支付')
  await agree(page, '您选择租电池分时套餐为4.5元?')
  await page.getByRole('button', { name: '确认付款' }).click()
  await agree(page, '请确认微信支付是否已完成')
  await expectPage(page, 'trip/pages/RechargeRecord/RechargeRecord')
  await expect(top(page).getByText('充值：￥504.5')).toBeVisible()
  const toShop = (payment: number) => expect.stringMatching(new RegExp(`payment=${payment}&.*mshop=1001`))
  expect(calls('/Recharge')).toEqual([toShop(5), toShop(4.5)])

  await act(page, battery, '归还设备')
  await tap(page, '返回')
  await tap(page, '返回')
  await expect(top(page).getByText('可提现余额').locator('..')).toHaveText('可提现余额365.50')
  await tap(page, '申请提现')
  await tap(page, '全部提现')
  await tap(page, '提现到微信零钱')
  await agree(page, '您已成功发起提现')
  await expect(top(page).getByRole('listitem')).toHaveText(/^余额提现 微信.*￥365发起提现$/)
  expect(calls('/UserTransfer')).toEqual(['/trip-api/UserTransfer?money=365&type=1'])

  await act(page, phone, '驳回')
  await page.goBack()
  await expect(top(page).getByText('可提现余额').locator('..')).toHaveText('可提现余额365.50')
})
