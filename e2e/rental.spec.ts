import { expect, test, type Page } from '@playwright/test'
import { agree, expectPage, loseAnswer, loseCall, open, signIn, tap, top } from './person'
import { act, delayPayment, enterWithBattery } from './rider'

const SHOP = 'https://a.cn/r?shopId=1001'

/** Opens the rental home as a new rider, who scans the code of a shop there. */
async function enterShop(page: Page) {
  const phone = await signIn(page)
  await open(page, 'trip/pages/index/index')
  await tap(page, '扫描店铺二维码')
  await page.getByRole('button', { name: '输入' }).click()
  await page.getByPlaceholder('二维码内容').fill(SHOP)
  await page.getByRole('button', { name: '确定' }).click()
  await expectPage(page, 'trip/pages/shop_copy/shop_copy')
  await page.goBack()
  return phone
}

test('a rider pays once for a battery, whatever answer gets lost', async ({ page }) => {
  await enterShop(page)
  await tap(page, '骑行卡')
  await tap(page, /^租电池套餐/)
  await tap(page, /^29.9元/)
  await tap(page, '立即租用')
  await agree(page, '选择了29.9元10次换电')
  await expect(top(page).getByText('￥131.4元')).toBeVisible()

  let topUps = 0
  page.on('request', call => void (call.url().endsWith('/trip-api/Recharge') && topUps++))
  // the sheet takes the payment for cancelled, and the money arrives later
  const arrive = await delayPayment(page)
  await tap(page, '确认支付')
  await agree(page, '余额不足')
  await page.getByRole('button', { name: '确认付款' }).click()
  await expect(page.getByText('您已取消支付')).toBeVisible()
  await arrive()
  await tap(page, '确认支付')
  await expect(page.getByText('上一笔充值已到账，请重新提交')).toBeVisible()
  // the order never reaches the shop
  await loseCall(page, '**/CreatMealOrder')
  await tap(page, '确认支付')
  await agree(page, '不会重复扣款')
  await expect(top(page).getByText('余额131.40')).toBeVisible()

  // now it does, and its answer is lost
  await loseAnswer(page, '**/CreatMealOrder')
  await tap(page, '确认支付')
  await expectPage(page, 'trip/pages/meal_binding/meal_binding')
  expect(topUps).toBe(1)
  await expect(top(page).getByText('订单号：aft')).toBeVisible()

  // back leads to the rental home, and the order stands in the way of another one until the shop has done its part
  await page.goBack()
  await expectPage(page, 'trip/pages/index/index')
  await tap(page, '骑行卡')
  await expect(page.getByRole('alertdialog')).toContainText('您已有待绑电池车辆记录')
  await page.getByRole('alertdialog').getByText('返回').click()
  await act(page, '租电池', '绑定设备')
  await tap(page, '骑行卡')
  await agree(page, '当前有正在租赁的设备')
  await expectPage(page, 'trip/pages/MyNewBattery/MyNewBattery')
})

test('a battery that the network does not reach is opened by Bluetooth, and locked before it is swapped', async ({
  page,
}) => {
  const { battery } = await enterWithBattery(page)
  await act(page, battery, '离线')
  await open(page, 'trip/pages/MyNewBattery/MyNewBattery')
  await page.getByRole('alertdialog').getByText('朔贝车辆').click()
  await top(page).getByRole('button', { name: '返回' }).first().click()
  await expect(top(page).getByText('离线')).toBeVisible()

  await tap(page, '电池开锁')
  await agree(page, '请确保手机打开蓝牙')
  await page.getByRole('button', { name: /^找到 DUZ/ }).click()
  await expect(page.getByText('开锁成功！')).toBeVisible()
  await tap(page, '电池关锁')
  await agree(page, '请确保手机打开蓝牙')
  await expect(page.getByText('请不要频繁操作')).toBeVisible()

  await tap(page, '扫码换电')
  await agree(page, '请扫描新电池二维码')
  await page.getByRole('button', { name: '输入' }).click()
  await page.getByPlaceholder('二维码内容').fill('https://a.cn/r?bms=BT48000402')
  await page.getByRole('button', { name: '确定' }).click()
  const offer = page.getByRole('dialog', { name: '新电池信息' })
  await expect(offer.getByText('待出租')).toBeVisible()
  await offer.getByRole('button', { name: '更换' }).click()
  await agree(page, '正在为你蓝牙关锁')
  await page.getByRole('button', { name: /^找到 DUZ/ }).click()
  await expect(page.getByText('关锁成功！')).toBeVisible()
})
