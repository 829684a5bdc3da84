import { expect, type Page, test } from '@playwright/test'
import { expectPage, loseAnswer, loseCall, open, scanText, tap, top } from './person'
import { act, enterAsRider, isLocked, oneOf } from './rider'

const agree = async (page: Page, text: string | RegExp, answer?: string) => {
  const dialog = page.getByRole('alertdialog').filter({ hasText: text })
  await (answer ? dialog.getByText(answer) : dialog.getByRole('button').last()).click()
}

/** Opens the app as a new rider with an e-bike or a battery for a day. */
async function enterWith(page: Page, thing: 'bike' | 'battery') {
  const { ask, joinGroup } = await enterAsRider(page)
  const [type, dtype] = thing === 'bike' ? [7, 1] : [8, 2]
  const [meal] = await ask('/meal/selectMealByShopId', { shopId: 1004, type })
  const [swaps] = await ask('/meal/selectMealByShopId', { shopId: 1004, type: 6 })
  const { id } = await ask('/MealOrderController/CreatMealOrder', {
    mshop: 1004,
    meal: meal.id,
    batteryMeal: swaps.id,
    dtype,
    btype: 3,
    serviceTime: 24,
    paymeal: meal.day,
  })
  await act(page, id, '绑定设备')
  const { number } = await ask('/MealOrderController/equipment')
  return { ask, joinGroup, order: id as string, device: number as string }
}

test('a rider links his vehicle and swaps its battery, whatever gets lost on the way', async ({ page }) => {
  const cabinet = oneOf(['C1004', 'C1001'])
  const battery = `BT4800060${cabinet.at(-1)}`
  const { ask, device: old } = await enterWith(page, 'battery')
  await loseCall(page, '**/selectByBatteryId*')
  await open(page, 'trip/pages/MyNewBattery/MyNewBattery')
  await tap(page, '重新加载')
  await agree(page, '没有关联车辆', '社会车辆')
  await top(page).getByPlaceholder('车牌信息').fill('粤B12345')
  const choosing = page.waitForEvent('filechooser')
  await tap(page, '点击拍照或者选择图片')
  const buffer = await page.screenshot({ type: 'jpeg' })
  await (await choosing).setFiles({ name: 'plate.jpg', mimeType: 'image/jpeg', buffer })
  await expect(top(page).getByAltText('车辆牌照')).toBeVisible()
  await tap(page, '确认关联')
  await agree(page, '添加成功')
  await expect(top(page).getByText('粤B12345')).toBeVisible()

  const asked: string[] = []
  const recorded: (string | null)[] = []
  page.on('request', call => {
    const path = call.url().split('/').at(-1)!
    asked.push(path)
    if (path === 'upDevice') recorded.push(new URLSearchParams(call.postData()!).get('info'))
  })
  const times = (action: string) => asked.filter(path => path === action).length

  await tap(page, '扫码换电')
  await agree(page, '请扫描新电池二维码')
  await scanText(page, `https://a.cn/cabinet=${cabinet}`)
  await loseAnswer(page, '**/openEmptyCabinet')
  await tap(page, '开始换电')
  await expect(top(page).getByText('请将电池放至开启的柜门中')).toBeVisible()
  expect(times('openEmptyCabinet')).toBe(1)
  await act(page, `${cabinet}-4`, '放入电池并关门')
  await tap(page, '下一步')
  await expect(top(page).getByText('电池归还成功')).toBeVisible()

  // without a battery he is led back to the cabinet, also when he has put that off
  await open(page, 'trip/pages/MyNewBattery/MyNewBattery')
  await agree(page, '您有一次换电还没有完成', '取消')
  await page.reload()
  await agree(page, '您有一次换电还没有完成')
  await expect(top(page).getByText('电池归还成功')).toBeVisible()
  await tap(page, /^04 ?冻结/)
  await expect(page.getByText('这是您归还的电池')).toBeVisible()
  await loseAnswer(page, '**/openLock')
  await tap(page, /^05 ?可借/)
  await agree(page, '的5号门中的电池吗')
  await expect(page.getByRole('alertdialog')).toContainText('请将电池取出并关好仓门')
  await page.reload()
  await act(page, `${cabinet}-5`, '取走电池并关门')
  await loseAnswer(page, '**/RelationBattery')
  await tap(page, '下一步')
  await agree(page, '换电成功')
  await expectPage(page, 'trip/pages/MyNewBattery/MyNewBattery')
  await expect(top(page).getByText(`编号：${battery}`)).toBeVisible()
  expect([times('openLock'), times('RelationBattery')]).toEqual([1, 1])
  expect(recorded).toEqual(['4'])

  // the two batteries have changed places, and his commands reach the new one
  const doors = await ask('/tlApi/getDeviceBoxList', { deviceBindNumber: cabinet })
  expect([doors[3].batteryNumber, doors[4].batteryNumber]).toEqual([old, ''])
  expect((await ask('/MealOrderController/equipment')).number).toBe(battery)
  expect(await isLocked(page, battery)).toBe(false)
  await loseAnswer(page, '**/batteryRecord*')
  await tap(page, '电池关锁')
  await agree(page, '请查看是否已开锁或关锁')
  expect(await isLocked(page, battery)).toBe(true)
  // the lock has moved, and rests
  await tap(page, '电池开锁')
  await expect(page.getByText('请不要频繁操作')).toBeVisible()
})

test('at a cabinet a rider gives back his own battery, and finds another one when he may not keep the first', async ({
  page,
}) => {
  const cabinet = oneOf(['C1005', 'C1003'])
  await enterWith(page, 'battery')
  await open(page, `navPage/tripPage/temporaryLocker?deviceno=${cabinet}&type=48V20Ah`)
  const begin = top(page).getByText('请点击开始换电进行换电操作')
  const isOpen = top(page).getByText('请将电池放至开启的柜门中')
  // whether he gets a battery before he returns his own is up to the cabinet
  await tap(page, /^09 ?冻结/)
  await expect(page.getByText('当前电池电量过低')).toBeVisible()
  await tap(page, /^05 ?可借/)
  await agree(page, '的5号门中的电池吗')
  await expect(page.getByText('请先归还电池')).toBeVisible()
  await tap(page, '开始换电')
  await expect(isOpen).toBeVisible()

  // he leaves, and the door has been shut by the time he is back
  await act(page, `${cabinet}-4`, '原样关门')
  await page.reload()
  await expect(begin).toBeVisible()
  // he shuts the next one too soon
  await tap(page, '开始换电')
  await expect(isOpen).toBeVisible()
  await act(page, `${cabinet}-4`, '原样关门')
  await tap(page, '下一步')
  await agree(page, '并未归还电池', '重新归还')
  await expect(page.getByRole('alertdialog')).toContainText('请取出该未识别的电池')
  // the door feels a number that isn't printed on his battery
  await act(page, `${cabinet}-4`, '放入电池并关门')
  await agree(page, '请取出该未识别的电池')
  const isReturned = top(page).getByText('电池归还成功')
  await expect(isReturned).toBeVisible()
  // the doors don't need his order
  const busy = { state: 'error', msg: '订单查询繁忙' }
  await page.route('**/MealOrderController/equipment', route => route.fulfill({ json: busy }), { times: 2 })
  await page.reload()
  await expect(isReturned).toBeVisible()

  async function take(door: number) {
    await tap(page, new RegExp(`^0${door} ?可借`))
    await agree(page, `的${door}号门中的电池吗`)
    await expect(top(page).getByText('请确定电池已取出')).toBeVisible()
    await act(page, `${cabinet}-${door}`, '取走电池并关门')
    await tap(page, '下一步')
  }
  const refused = { state: 'error', msg: '该电池已被预定' }
  await page.route('**/RelationBattery', route => route.fulfill({ json: refused }), { times: 1 })
  await take(5)
  await expect(top(page).getByText('电池更换没有成功')).toBeVisible()
  await take(1)
  await agree(page, '换电成功')
  await expect(top(page).getByText(`编号：BT4800050${cabinet.at(-1)}`)).toBeVisible()
})

test('a rider unlocks his e-bike, and waits a minute before the next command', async ({ page }) => {
  const { joinGroup, order, device } = await enterWith(page, 'bike')
  await joinGroup()
  const renewal = page.waitForRequest('**/AuthorizationLogin')
  await open(page, 'trip/pages/MyNewCar/MyNewCar')
  await renewal
  await expect(top(page).getByText('已停止')).toBeVisible()
  // what the e-bike didn't take can be tried again at once
  await page.route('**/getUnlocking*', route => route.fulfill({ json: { success: false, msg: '设备离线' } }), {
    times: 1,
  })
  await tap(page, '车辆开锁')
  await expect(page.getByText('设备离线')).toBeVisible()
  expect(await isLocked(page, device)).toBe(true)
  await tap(page, '车辆开锁')
  await expect(page.getByText('开锁成功')).toBeVisible()
  expect(await isLocked(page, device)).toBe(false)
  await tap(page, '车辆关锁')
  await expect(page.getByText('请不要频繁操作')).toBeVisible()
  expect(await isLocked(page, device)).toBe(false)
  await page.evaluate(() => localStorage.setItem('carOpentime', '1'))
  await page.reload()
  await tap(page, '车辆关锁')
  await expect(page.getByText('关锁成功')).toBeVisible()
  expect(await isLocked(page, device)).toBe(true)

  // a frozen order leaves him the look at it, and the way to pay
  await act(page, order, '冻结')
  await page.reload()
  await expect(top(page).getByText('冻结中')).toBeVisible()
  await expect(top(page).getByRole('button', { name: '充值续费' })).toBeVisible()
  await expect(top(page).getByRole('button', { name: /锁/ })).toHaveCount(0)
})
