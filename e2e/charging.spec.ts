import { expect, test } from '@playwright/test'
import { agree, expectPage, loseAnswer, loseCall, open, scanText, tap, top } from './person'
import { act, enterAsRider, oneOf } from './rider'

test('a battery is charged and paid for once, whatever answer gets lost', { tag: '@long' }, async ({ page }) => {
  test.slow()
  const pile = oneOf(['CD0755052', 'CD0755031'])
  const { ask } = await enterAsRider(page)
  await open(page, 'trip/subPackages/map_charging_pile/map_charging_pile')
  // charging works without the location permission
  await page.getByRole('alertdialog').filter({ hasText: '请在应用设置中开启定位权限' }).getByText('暂不').click()
  await tap(page, '扫码充电')
  await scanText(page, `https://a.cn/r?charger=${pile}`)
  await expect(page.getByText('充电桩在线，请检查是否与电池连接')).toBeVisible()
  await act(page, pile, '连接电池')

  // an empty card is filled first
  await tap(page, '开始充电')
  await agree(page, '你的能量卡余额不足')
  const shop = page.getByRole('dialog', { name: '充值充电卡' })
  await shop.getByRole('radio', { name: '20元' }).click()
  await shop.getByRole('button', { name: '购买' }).click()
  const topUp = page.waitForRequest('**/Recharge')
  await agree(page, '你确定选择20元能量卡套餐')
  // the shop of the pile gets the money
  expect((await topUp).postData()).toMatch(/payment=20&.*mshop=1002/)
  await page.getByRole('button', { name: '确认付款' }).click()
  await expect(top(page).getByText('20.00元')).toBeVisible()

  let starts = 0
  page.on('request', call => void (call.url().endsWith('/startCharging') && starts++))
  await loseAnswer(page, '**/startCharging')
  await tap(page, '开始充电')
  await agree(page, '本次充电起步价为2元')
  await expectPage(page, 'trip/subPackages/Charging_infos/Charging_infos')
  expect(starts).toBe(1)

  // 2 yuan for the start, and a few cents so far; the code on the pile and the rental home lead back to the charge
  await expect(top(page).getByText(/^2\.\d\d$/)).toBeVisible()
  await page.goto('about:blank')
  await open(page, `trip/subPackages/Charging_pile_info/Charging_pile_info?chargerId=${pile}`)
  await expectPage(page, 'trip/subPackages/Charging_infos/Charging_infos')

  await page.goto('about:blank')
  await open(page, 'trip/pages/index/index')
  async function watch() {
    await top(page).getByRole('button', { name: '充电桩' }).first().click()
    await agree(page, '你有一笔正在充电的订单')
    await expectPage(page, 'trip/subPackages/Charging_infos/Charging_infos')
  }
  await watch()

  // a command that never arrived has ended nothing, whatever the pile says next
  await loseCall(page, '**/endCharging')
  await tap(page, '结束充电')
  await agree(page, '系统自动扣费')
  await agree(page, '没有收到结果')
  const refusal = { json: { success: false, msg: '电桩繁忙' } }
  await page.route('**/getPileChargeData', route => route.fulfill(refusal), { times: 2 })
  await expect(page.getByText('电桩繁忙')).toBeVisible()
  await expectPage(page, 'trip/pages/index/index')
  await watch()

  // the page goes on after a lost answer, and ends the charge by itself when the battery is full
  await expect(top(page).getByText('正在充电')).toBeVisible()
  await loseAnswer(page, '**/getPileChargeData')
  await act(page, pile, '充满')
  // ending it later still works, in spite of the warning every few seconds
  await page.getByRole('alertdialog').getByText('取消').click()
  await expect(page.getByText('请拔下充电枪恢复原位')).toBeVisible()
  await top(page).getByRole('button', { name: '结束充电' }).click({ timeout: 2000 })
  await loseAnswer(page, '**/endCharging')
  await agree(page, '你此次充电费用为5.90元')
  await expect(top(page)).toHaveAttribute('data-page', 'trip/subPackages/Charging_record/Charging_record', {
    timeout: 30000,
  })
  await expect(top(page).getByText('5.9元')).toBeVisible()
  const { records } = await ask('/OrderChargeController/OrderList', { state: 5, pageNum: 1, pageSize: 5 })
  expect(records).toMatchObject([{ pile_no: pile, pay: 5.9 }])
  expect(await ask('/MemberUser/getUserById')).toMatchObject({ energy: 14.1, wallet: 500 })
})
