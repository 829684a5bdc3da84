/*
 * Tests rent, freezing, withdrawals and charging through the handlers that the app calls, with a
 * fake clock to let hours pass. A helper creates a rider with money and gives back functions to
 * call the handlers and to top up. Orders, withdrawals and piles live in module state that
 * outlasts a test, so each test enters a new rider and takes the entry at index 0 right after
 * creating it.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { addAccount } from '../core/accounts.ts'
import { Call } from '../core/call.ts'
import { findPayment, settlePayment } from '../core/payments.ts'
import { tripActions } from '../services.ts'
import { findPile, pileActs } from './charging.ts'
import { type Meal, runningRent } from './meals.ts'
import { rentalOrders, shopActs } from './orders.ts'
import { newToken, riderOf } from './riders.ts'
import { withdrawalActs, withdrawals } from './withdrawals.ts'

it.each([
  [1, 1.5],
  [5, 7.5],
  // no hour costs more than the day that it is part of
  [8, 9.9],
  [25, 11.4],
  [24 * 6, 49],
  [24 * 15, 83],
  [24 * 31, 148.9],
])('a package that is paid at its end has cost after %i hours %s yuan', (hours, price) => {
  // Six days would be 6 × 9.9 = 59.4, so the week's 49 caps them. 31 days are a month and a day,
  // 139 + 9.9 = 148.9.
  const meal = { type: 2, hour: 1.5, day: 9.9, week: 49, halfmonth: 83, month: 139 } as Meal
  expect(runningRent(meal, hours) / 100).toBe(price)
})

let phone = 13700000000
/** Somebody with so much money, and what he calls the rental side with. */
function enter(payment: number) {
  const rider = riderOf(addAccount(String(++phone)))
  const token = newToken(rider)
  const ask = (path: string, data: object = {}) => {
    const fields = { uid: rider.id, ...data }
    return tripActions.get(path.toLowerCase())!(new Call(fields, fields), token) as any
  }
  // Takes yuan, while the wallet counts cents. The money arrives only once the payment is settled.
  const topUp = (payment: number) => settlePayment(findPayment(ask('/Recharge', { payment }).prepayid)!)
  topUp(payment)
  return { rider, ask, topUp }
}
/**
 * The first battery of the shop by the month: 1.5 an hour, 9.9 a day, 49 a week, 83 for half a
 * month, and a deposit of 100.
 */
const [battery] = tripActions.get('/meal/selectmealbyshopid')!(new Call({ shopId: 1001, type: 2 }, {}), '') as Meal[]
const HOUR = 3600000
beforeEach(() => {
  vi.useFakeTimers()
  // Vitest runs the returned function after each test.
  return () => vi.useRealTimers()
})

it('an order freezes when the rent outgrows money and deposit, thaws with a top-up, and ends with the deposit back', () => {
  const { rider, ask, topUp } = enter(103)
  ask('/CreatMealOrder', { meal: battery.id, mshop: 1001, dtype: 2 })
  expect([rider.wallet, rider.deposit]).toEqual([10300, 0])
  expect(() => ask('/CreatMealOrder', { meal: battery.id, mshop: 1001, dtype: 2 })).toThrow('未完成')
  shopActs(rentalOrders[0]).绑定设备()
  // Binding the device moves the deposit out of the wallet; the order alone took nothing.
  expect([rider.wallet, rider.deposit]).toEqual([300, 10000])

  const state = () => ask('/OrderList').records[0].state
  // 17 days cost 83 + 2 × 9.9 = 102.8, just within the 103 yuan. The next started hour makes it
  // 104.3 and freezes the order.
  vi.advanceTimersByTime((17 * 24 - 0.5) * HOUR)
  expect([ask('/Prepaid').payment, state()]).toEqual([102.8, 2])
  vi.advanceTimersByTime(HOUR)
  expect([ask('/Prepaid').payment, state()]).toEqual([104.3, 3])
  topUp(1.5)
  expect(state()).toBe(2)

  const [{ id: orderId, number }] = ask('/OrderList').records
  expect(() => ask('/UserSettement', { orderId, number, shop: 1002 })).toThrow('国贸店')
  ask('/UserSettement', { orderId, number, shop: 1001 })
  // 103 + 1.5 - 104.3 leaves 0.2 yuan, the deposit included.
  expect([rider.wallet, rider.deposit, state()]).toEqual([20, 0, 4])
})

it('an order that was paid before freezes once money and deposit are used up, and thaws when the rest is paid', () => {
  // Exactly the deposit of 200 and one hour at 2.5, so the wallet is empty once the device is
  // bound.
  const { rider, ask, topUp } = enter(202.5)
  const [bike] = ask('/meal/selectMealByShopId', { shopId: 1001, type: 7 }) as Meal[]
  const fields = { meal: bike.id, mshop: 1001, dtype: 1, btype: 2, serviceTime: 1, paymeal: bike.hour }
  const { id: orderId } = ask('/MealOrderController/CreatMealOrder', fields)
  shopActs(rentalOrders[0]).绑定设备()
  const state = () => ask('/MealOrderController/equipment', { id: rider.id }).state
  // the hour has begun, and isn't over
  vi.advanceTimersByTime(60000)
  expect([ask('/MealOrderController/expiryTime', { orderId }).duration, state()]).toEqual([1, 2])
  // 58 overtime hours have begun by now, and at 3.5 each they cost 203, three more than the
  // deposit.
  vi.advanceTimersByTime(58 * HOUR)
  expect([ask('/Prepaid').payment, state()]).toEqual([203, 3])
  topUp(3)
  expect(state()).toBe(2)

  // what the shop has frozen by hand waits for money too
  shopActs(rentalOrders[0]).冻结!()
  expect(state()).toBe(3)
  topUp(1)
  expect([state(), rider.wallet]).toEqual([2, 400])
})

it('a withdrawal returns to the wallet unless it is paid out', () => {
  const { rider, ask } = enter(100)
  // Payout comes last because it alone keeps the money; the other rounds leave 10000 for the next.
  for (const [act, left] of [
    ['驳回', 10000],
    ['打款失败', 10000],
    ['打款', 8000],
  ] as const) {
    ask('/UserTransfer', { money: 20 })
    expect(rider.wallet).toBe(8000)
    withdrawalActs(withdrawals[0])[act]()
    expect(rider.wallet).toBe(left)
  }
})

it('a charge costs what the pile has told last', () => {
  const { rider, ask } = enter(50)
  const pileNo = 'CD0755046'
  ask('/BuyEnergyController/buyEnergy', { pay: 20 })
  // Starting is refused unless a battery is connected, and this connects it without the wait.
  pileActs(findPile(pileNo)).连接电池()
  ask('/OrderChargeController/startCharging', { pileNo })
  vi.advanceTimersByTime(60000)
  // Asking for the report also records its 60 seconds as the ones to pay.
  expect(ask('/OrderChargeController/getPileChargeData', { pileNo }).body.usedMin).toBe(60)
  vi.advanceTimersByTime(15000)
  ask('/OrderChargeController/endCharging', { pileNo })
  // 200 for the start and 60 × 2 for the current make 320. The full 75 seconds would have cost
  // 350.
  expect(rider.energy).toBe(2000 - 320)
})
