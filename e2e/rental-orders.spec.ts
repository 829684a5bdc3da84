import { expect, test } from '@playwright/test'
import { agree, expectPage, loseAnswer, open, reopen, tap, top } from './person'
import { act, enterAsRider } from './rider'

test('a rider cancels an order that no shop took, and gets the money back once', async ({ page }) => {
  const { ask } = await enterAsRider(page)
  const [meal] = await ask('/meal/selectMealByShopId', { shopId: 1001, type: 7 })
  const order = { mshop: 1001, meal: meal.id, paymeal: meal.day, dtype: 1, btype: 3, serviceTime: 24 }
  const { wallet } = await ask('/MemberUser/getUserById')
  await ask('/MealOrderController/CreatMealOrder', order)

  await page.clock.install()
  await open(page, 'trip/pages/travelOrder/travelOrder?current=1')
  await expect(top(page).getByText('租车-待绑电池')).toBeVisible()
  const cancel = top(page).getByRole('button', { name: '取消订单' })
  await cancel.click()
  await expect(page.getByText('下单一分钟后才可取消订单')).toBeVisible()

  // the shop hears of it, but its answer doesn't arrive
  await page.clock.fastForward(61000)
  await loseAnswer(page, '**/DeleteOrder')
  await cancel.click()
  await page.getByRole('alertdialog').getByText('确认', { exact: true }).click()
  await expect(page.getByText('取消订单成功')).toBeVisible()
  await expect(top(page).getByText('暂无订单')).toBeVisible()
  expect(await ask('/MemberUser/getUserById')).toMatchObject({ wallet, deposit: 0 })

  // the next one gets its e-bike while he looks on
  const { id } = await ask('/MealOrderController/CreatMealOrder', order)
  await top(page).getByText('电池', { exact: true }).click()
  await top(page).getByText('电动车', { exact: true }).click()
  await expect(cancel).toBeVisible()
  await page.clock.fastForward(61000)
  await act(page, id, '绑定设备')
  await cancel.click()
  await page.getByRole('alertdialog').getByText('确认', { exact: true }).click()
  await expect(page.getByText('店铺已绑定设备，无法取消')).toBeVisible()
  await expect(top(page).getByText('租车-使用中')).toBeVisible()
})

test('a sign-in that lapses is renewed before a list is found empty, or an order cancelled', async ({ page }) => {
  const { ask, phone } = await enterAsRider(page)
  const [{ id: meal, day: paymeal }] = await ask('/meal/selectMealByShopId', { shopId: 1005, type: 7 })
  const order = { mshop: 1005, meal, paymeal, dtype: 1, btype: 3, serviceTime: 24 }
  const { id } = await ask('/MealOrderController/CreatMealOrder', order)
  await act(page, id, '过一天')
  await open(page, 'trip/pages/travelOrder/travelOrder?current=2')
  await expect(top(page).getByText('暂无订单')).toBeVisible()
  await act(page, phone, '登录过期')
  await top(page).getByText('电动车', { exact: true }).click()
  await expect(top(page).getByText('租车-待绑电池')).toBeVisible()

  await act(page, phone, '登录过期')
  await tap(page, '取消订单')
  await agree(page, '确认取消订单吗')
  await expect(page.getByText('取消订单成功')).toBeVisible()
  await expect(top(page).getByText('租车-待绑电池')).toBeHidden()
})

test('an order is cancelled on its page after a minute, or leads from another page to the e-bike', async ({ page }) => {
  const { ask } = await enterAsRider(page)
  const [{ id: meal, day: paymeal }] = await ask('/meal/selectMealByShopId', { shopId: 1005, type: 7 })
  const choice = { mshop: 1005, meal, paymeal, dtype: 1, btype: 3, serviceTime: 24 }
  async function openOrder() {
    const order = { ...(await ask('/MealOrderController/CreatMealOrder', choice)), ...choice, currentMeal: 1 }
    await reopen(page, `trip/pages/meal_binding/meal_binding?order_Detail=${encodeURIComponent(JSON.stringify(order))}`)
    await expect(top(page).getByText(order.id)).toBeVisible()
    return order
  }
  await page.clock.install()
  for (const isCancelledElsewhere of [false, true]) {
    const { id: orderId } = await openOrder()
    await page.clock.fastForward(61000)
    if (isCancelledElsewhere) await ask('/MealOrderController/DeleteOrder', { orderId })
    await tap(page, '取消订单')
    await agree(page, '确认取消订单吗')
    await expect(top(page).getByText('订单已取消')).toBeVisible()
    expect((await ask('/MealOrderController/OrderList')).records).toEqual([])
  }

  const order = await openOrder()
  await top(page).getByRole('button', { name: '进入店铺' }).click()
  await expectPage(page, 'trip/pages/shop_copy/shop_copy')
  await act(page, order.id, '绑定设备')
  await page.clock.fastForward(61000)
  await page.goBack()
  await page.getByRole('alertdialog').getByText('去查看', { exact: true }).click()
  await expectPage(page, 'trip/pages/MyNewCar/MyNewCar')
})

test('a rider finds an answer and a video, and back leads through them one by one', async ({ page }) => {
  await open(page, 'trip/pages/CommonProblem/CommonProblem')
  await top(page).getByRole('button', { name: '功能使用' }).click()
  await top(page).getByRole('button', { name: '新的下单流程' }).click()
  await expect(top(page).getByText('绑定后开始计费')).toBeVisible()

  await top(page).getByRole('button', { name: '充电视频' }).click()
  await page.route('**/charge.mp4', call => call.abort())
  await top(page).getByRole('button', { name: '电池充电' }).click()
  const again = top(page).getByRole('button', { name: '视频加载失败，点击重试' })
  await expect(again).toBeVisible()
  await page.unroute('**/charge.mp4')
  await again.click()
  const film = top(page).locator('video[controls]')
  await expect.poll(() => film.evaluate((video: HTMLVideoElement) => video.currentTime)).toBeGreaterThan(0)
  await top(page).getByRole('button', { name: '播放或暂停' }).click()
  expect(await film.evaluate((video: HTMLVideoElement) => video.paused)).toBe(true)
  await page.goBack()
  await expect(film).toHaveCount(0)
  await expect(top(page).getByRole('heading', { name: '教学视频' })).toBeVisible()
  await page.goBack()
  await expect(top(page).getByRole('heading', { name: '帮助中心' })).toBeVisible()
})
