import { expect, test } from '@playwright/test'
import { expectPage, loseCall, open, signIn, top } from './person'

test.use({
  permissions: ['geolocation', 'clipboard-read', 'clipboard-write'],
  geolocation: { latitude: 36.06, longitude: 103.83 },
})

test('a rider finds a shop and a cabinet nearby, and sees what he has', async ({ page }) => {
  const phone = await signIn(page)
  await open(page, 'trip/pages/index/index')
  const tap = (name: string | RegExp) => top(page).getByRole('button', { name }).first().click()

  // what one shop has free gets lost; the others stand, and a second look brings it
  await loseCall(page, '**/notLeased?shopId=1002')
  await tap('附近店铺')
  const shopCalled = (name: string) => top(page).getByRole('article').filter({ hasText: name })
  const shop = shopCalled('朔贝出行会展店')
  await expect(shopCalled('朔贝出行国贸店')).toContainText(/可租车辆：\d/)
  await expect(shop).toContainText('可租车辆：-')
  await tap('重新加载')
  await expect(shop).toContainText(/可租车辆：\d/)

  await shop.getByRole('button', { name: '联系店长' }).click()
  await expect(page.getByText('13800138002')).toBeVisible()
  await page.getByText('返回应用').click()

  // a shop that one only looks at isn't his yet
  await shop.getByRole('button', { name: '朔贝出行会展店' }).click()
  await expect(top(page).getByRole('heading', { name: '朔贝出行会展店' })).toBeVisible()
  await tap('返回')
  await expectPage(page, 'trip/pages/nearByShop/nearByShop')
  await tap('返回')
  await expect(top(page).getByText('未选择店铺')).toBeVisible()

  // its packages make it his
  await tap('附近店铺')
  await shop.getByRole('button', { name: '朔贝出行会展店' }).click()
  await tap('骑行卡')
  await expectPage(page, 'trip/pages/setMeal/setMeal')
  for (const path of ['shop_copy/shop_copy', 'nearByShop/nearByShop', 'index/index']) {
    await tap('返回')
    await expectPage(page, `trip/pages/${path}`)
  }
  await expect(top(page).getByRole('heading', { name: '朔贝出行会展店' })).toBeVisible()

  await tap('附近电柜')
  const distances = top(page).getByText(/^\d+\.\d\dkm$/)
  await expect(distances).toHaveCount(5)
  const shown = (await distances.allTextContents()).map(parseFloat)
  expect(shown).toEqual([...shown].sort((one, other) => one - other))
  await tap('会展中心换电柜')
  // the made-up town lies around the phone
  await expect(page.getByText(/会展中心换电柜\s*103\.8\d*, 36\.0\d*/)).toBeVisible()
  await page.getByText('返回应用').click()
  await tap('返回')

  // only the piles around what the map shows are drawn; the card of one goes with a tap beside the pins
  await page.route(
    '**/getDeviceList',
    async route => {
      const { data, ...answer } = await (await route.fetch()).json()
      const far = { ...data[0], deviceName: '远处的充电桩', lat: Number(data[0].lat) + 1 }
      const covered = data.find(({ deviceName }: { deviceName: string }) => deviceName === '福民路充电桩')
      const beside = { ...covered, deviceId: 'CD2', deviceName: '旁边的充电桩' }
      await route.fulfill({ json: { ...answer, data: [...data, far, beside] } })
    },
    { times: 1 },
  )
  await tap('充电桩')
  // the pile that another one covers comes with the next tap there
  await top(page).getByText('旁边的充电桩').click()
  await expect(async () => {
    await top(page).locator('.pin.chosen').click()
    await expect(top(page).getByText('设备名称')).toContainText('福民路充电桩', { timeout: 500 })
  }).toPass()
  await expect(top(page).getByText('远处的充电桩')).toHaveCount(0)
  await expect(top(page).getByText('设备编号')).toBeVisible()
  await top(page)
    .locator('.leaflet-container')
    .click({ position: { x: 300, y: 450 } })
  await expect(top(page).getByText('设备编号')).toBeHidden()
  const busy = { json: { success: false, msg: '设备查询繁忙' } }
  await page.route('**/getDeviceList', route => route.fulfill(busy), { times: 2 })
  await tap('附近充电桩')
  await expect(top(page).getByText('设备查询繁忙')).toBeVisible()
  await tap('重新加载')
  await expect(top(page).getByText('福民路充电桩')).toBeVisible()
  await tap('返回')
  await tap('返回')

  // that his money doesn't cover the rent turns out after he has gone on: he hears it when he comes back
  let answer = () => {}
  const hasGone = new Promise<void>(resolve => (answer = resolve))
  await page.route('**/Prepaid', async route => {
    await hasGone
    await route.fulfill({ json: { state: 'success', data: { payment: 5 } } })
  })
  const prepaid = page.waitForResponse('**/Prepaid')
  await tap('我的')
  await expect(top(page).getByText(`NO:${phone}`)).toBeVisible()
  await tap('帮助中心')
  await expectPage(page, 'trip/pages/CommonProblem/CommonProblem')
  answer()
  await prepaid
  await tap('返回')
  const warning = page.getByRole('alertdialog').filter({ hasText: '余额不足，订单已被冻结，请充值' })
  await warning.getByRole('button', { name: '稍后充值' }).click()

  await tap('客户服务')
  await page.getByRole('button', { name: '复制到剪切板' }).click()
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('400-800-0000')
})
