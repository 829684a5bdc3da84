import { expect, test } from '@playwright/test'
import { agree, expectPage, logIn, loseAnswer, open, scanText, tap, top } from './person'
import { act, delayPayment, enterAsRider, isLocked, oneOf } from './rider'

const pages = 'navPage/tripPage'

test('a rider rents an e-bike, unlocks it, and pays what he owes when it is frozen', async ({ page }) => {
  const { ask, joinGroup } = await enterAsRider(page, 0)
  const pay = async (payment: number) =>
    page.request.post('/pay/settle', { data: { order: await ask('/Recharge', { payment }) } })
  await open(page, `${pages}/rentCar`)
  await tap(page, '扫描店铺二维码')
  await scanText(page, 'https://a.cn/r?shopId=')
  await expect(page.getByText('店铺不存在')).toBeVisible()
  await tap(page, '扫描店铺二维码')
  await scanText(page, 'https://a.cn/r?shopId=1002')
  await expectPage(page, `${pages}/shop`)
  await open(page, `${pages}/rentCar`)

  // a cent is missing, and then none
  await pay(202.49)
  await tap(page, '同意规则并租车')
  await page.getByRole('alertdialog').filter({ hasText: '余额不足，请先充值' }).getByRole('button').first().click()
  await expectPage(page, `${pages}/index`)
  await open(page, `${pages}/rentCar`)
  await pay(0.01)
  async function order() {
    await tap(page, '同意规则并租车')
    await agree(page, '确定下单')
    await expect(top(page).getByText('待绑车')).toBeVisible()
    return /：(\d+)/.exec((await top(page).getByText('订单编号').textContent())!)![1]
  }
  const first = await order()
  await tap(page, '取消订单')
  await expect(page.getByText('下单二十分钟后才可取消订单')).toBeVisible()
  await act(page, first, '过一天')
  await page.reload()
  await agree(page, '店铺二十分钟内没有绑定设备')
  await expect(page.getByText('订单已取消')).toBeVisible()
  const second = await order()
  await joinGroup()
  const renewal = page.waitForRequest('**/AuthorizationLogin')
  await open(page, `${pages}/myCarList`)
  await renewal
  await agree(page, '当前订单未绑定设备')
  await act(page, second, '绑定设备')

  // it needn't tell where it is
  const nowhere = { success: true, data: [] }
  await page.route('**/getBikePosition*', route => route.fulfill({ json: nowhere }), { times: 1 })
  await open(page, `${pages}/myCarList`)
  await expect(page.getByText('获取位置失败')).toBeVisible()
  await tap(page, '开 锁')
  await expect(page.getByText('开锁成功').first()).toBeVisible()
  const { number: bike } = await ask('/MealOrderController/equipment')
  expect(await isLocked(page, bike)).toBe(false)
  await page.reload()
  await expect(top(page).getByText('已停止')).toBeVisible()
  await tap(page, '锁 车')
  await expect(page.getByText('请不要频繁操作')).toBeVisible()

  // a month and an hour cost 301.5, and 2.5 are left beside the deposit
  await act(page, second, '过一月')
  await open(page, `${pages}/myEquipment`)
  await agree(page, '当前订单已冻结')
  await expect(top(page).getByText('消费金额')).toHaveText('消费金额：301.5元')
  await expect(top(page).getByText('欠费金额：')).toHaveText('欠费金额：299 元')
  async function payArrears() {
    await tap(page, '补足欠费金额')
    await agree(page, '您选择了：补足欠费金额299元')
  }
  await payArrears()
  const arrive = await delayPayment(page)
  await page.getByRole('button', { name: '确认付款' }).click()
  await agree(page, '请确认微信支付是否已完成')
  // nobody pays twice because the money takes its time
  await tap(page, '补足欠费金额')
  await page.getByRole('alertdialog').filter({ hasText: '上次的付款没有收到结果' }).getByText('查看充值记录').click()
  await expectPage(page, `${pages}/rechargeRecord`)
  await arrive()
  await page.goBack()
  await expectPage(page, `${pages}/myCarList`)
  expect(await ask('/MemberUser/getUserById')).toMatchObject({ wallet: 301.5, deposit: 200 })

  // it has arrived, though he has spent it since
  await ask('/BuyEnergyController/buyEnergy', { pay: 299 })
  await open(page, `${pages}/myEquipment`)
  await agree(page, '当前订单已冻结')
  await payArrears()
  await page.getByRole('button', { name: '确认付款' }).click()
  await expectPage(page, `${pages}/myCarList`)
})

test('a rider links an e-bike to his battery, and has it back as soon as he has paid in elsewhere', async ({
  page,
}) => {
  const bike = oneOf(['88060004', '88060003'])
  const { ask } = await enterAsRider(page, 130)
  const [meal] = await ask('/meal/selectMealByShopId', { shopId: 1004, type: 2 })
  await ask('/CreatMealOrder', { meal: meal.id, mshop: 1004, dtype: 2 })
  const [{ id }] = (await ask('/OrderList')).records
  await act(page, id, '绑定设备')
  await open(page, `${pages}/myBattery`)
  await agree(page, '没有关联车辆')
  await tap(page, '扫码')
  await scanText(page, `https://a.cn/r?zvqid=code-zvqnew${bike}`)
  await loseAnswer(page, '**/orderBindDevice')
  await tap(page, '确认关联')
  await agree(page, '出错啦')
  await tap(page, '确认关联')
  await agree(page, '添加成功')
  await expectPage(page, `${pages}/myBattery`)
  await expect(top(page).getByText(`code-zvqnew${bike}`)).toBeVisible()
  // each lock hears its own commands
  const { number: battery } = await ask('/MealOrderController/equipment')
  const locks = async () => [await isLocked(page, bike), await isLocked(page, battery)]
  await tap(page, '开 锁')
  await expect(page.getByText('开锁成功').first()).toBeVisible()
  expect(await locks()).toEqual([false, true])
  await tap(page, '开锁')
  await expect.poll(locks).toEqual([false, false])
  await tap(page, '关锁')
  await expect(page.getByText('请不要频繁操作')).toBeVisible()

  await act(page, id, '过一月')
  await open(page, `${pages}/myPower`)
  await expect(top(page).getByText('欠费金额：')).not.toHaveText(/：0 元/)
  await tap(page, '充值续费')
  await expectPage(page, `${pages}/redeemVoucher`)
  await page.request.post('/pay/settle', { data: { order: await ask('/Recharge', { payment: 200 }) } })
  await page.goBack()
  await expectPage(page, `${pages}/myBattery`)
})

test('a visitor who turns back at the login has said no, and hears no further question', async ({ page }) => {
  await open(page, `${pages}/myCarList`)
  await agree(page, '登录后可查看个人相关订单')
  await expectPage(page, 'pages/login/login')
  await page.goBack()
  await expectPage(page, `${pages}/mine`)
  await expect(top(page).getByText('未登录')).toBeVisible()
  await expect(page.getByRole('alertdialog')).toBeHidden()
})

test('a visitor who signs in for a page comes back to it, and finds there what is his', async ({ page }) => {
  const { phone } = await enterAsRider(page, 50)
  async function signInAt(path: string, question: string) {
    await page.evaluate(() => localStorage.clear())
    await page.goto('about:blank')
    await open(page, path)
    await agree(page, question)
    await logIn(page, phone)
  }
  await signInAt(`${pages}/mine`, '是否去登录')
  await expect(top(page).getByRole('button', { name: /可提现\s*50\s*钱包服务/ })).toBeVisible()
  for (const path of [`${pages}/myBattery`, 'trip/pages/MyNewBattery/MyNewBattery']) {
    await signInAt(path, '登录即可使用')
    await expect(page.getByText('未查询到电池订单')).toBeVisible()
  }
})
