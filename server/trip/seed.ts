/*
 * Builds a sample rental history for two accounts by replaying it through the same calls that the
 * pages make, each step run under daysAgo with its age in days. Small helpers wrap the calls and
 * then perform the admin page's part, such as binding a device or paying out a withdrawal. The
 * steps go from oldest to newest, because each one spends the balances and swaps that earlier ones
 * left.
 */
import type { Account } from '../core/accounts.ts'
import { daysAgo } from '../core/clock.ts'
import { findPayment, settlePayment } from '../core/payments.ts'
import { rentalCallsOf } from '../seedCalls.ts'
import { bots } from '../social/people.ts'
import { giftActs, gifts } from './cards.ts'
import { findPile, pileActs } from './charging.ts'
import { rentalOrders, shopActs } from './orders.ts'
import { riderOf } from './riders.ts'
import { withdrawalActs, withdrawals } from './withdrawals.ts'

/** What he has rented, and a friend on the older pages. */
export function seedRentals(me: Account, friend: Account) {
  const ask = rentalCallsOf(me)
  const askAsFriend = rentalCallsOf(friend)
  const topUp = (payment: number, calls = ask, path = '/Recharge') =>
    settlePayment(findPayment(calls(path, { payment }).prepayid)!)
  /** Somebody gives somebody battery swaps, and either it is claimed or something else comes of it. */
  function giveSwaps(from: Account, to: Account, frequency: number, act?: keyof ReturnType<typeof giftActs>) {
    const phones = { reprintPhone: from.UserPhone, receivePhone: to.UserPhone }
    rentalCallsOf(from)('/OrderFrequencyIncreaseController/add', { frequency, ...phones })
    // Relies on the gift just added standing first in the list.
    if (act) giftActs(gifts[0])[act]()
  }
  /** Asks for money of the rental side, which its people then pay out or refuse. */
  function withdraw(money: number) {
    ask('/UserTransfer', { money })
    return withdrawalActs(withdrawals[0])
  }
  /** Rents something at his shop, which hands it out at once. */
  function rent(type: number, order: { dtype: 1 | 2; btype: number; serviceTime: number; price: string }, more = {}) {
    const [meal] = ask('/meal/selectMealByShopId', { shopId: '1001', type })
    // The order call refuses a rent that differs from its own price, so the amount is read from
    // the meal field that fits btype and serviceTime.
    const fields = { ...order, mshop: '1001', meal: meal.id, paymeal: meal[order.price], ...more }
    ask('/MealOrderController/CreatMealOrder', fields)
    // New orders are put at the front, so index 0 is this one. Binding it now leaves the 45 second
    // timer nothing to do.
    shopActs(rentalOrders[0]).绑定设备()
    return rentalOrders[0]
  }
  /** The same on the older pages, where he pays at the end. */
  function rentAndPayLater(dtype: 1 | 2, calls = ask) {
    const [meal] = calls('/meal/selectMealByShopId', { shopId: '1001', type: dtype })
    calls('/CreatMealOrder', { meal: meal.id, mshop: '1001', dtype })
    // This action exists only while the balance covers the deposit, so a top-up has to come first.
    shopActs(rentalOrders[0]).绑定设备()
    return rentalOrders[0]
  }
  /** Charges his battery at a pile. */
  function charge(pileNo: string, days: number, minutes: number) {
    daysAgo(days, () => {
      pileActs(findPile(pileNo)).连接电池()
      ask('/OrderChargeController/startCharging', { pileNo })
    })
    // 1440 minutes make a day: 4.4 days and 2.6 minutes end the charge about 4.398 days ago.
    daysAgo(days - minutes / 1440, () => ask('/OrderChargeController/endCharging', { pileNo }))
  }

  daysAgo(50, () => {
    topUp(219.9)
    const bike = rentAndPayLater(1)
    daysAgo(49.1, () => {
      // A rider with an unfinished order can't rent again, so this return must precede the next
      // rental.
      shopActs(bike).归还设备()
      withdraw(200).打款()
    })
  })
  daysAgo(39, () => {
    topUp(300)
    const bike = rent(7, { dtype: 1, btype: 3, serviceTime: 24, price: 'day' })
    daysAgo(38, () => shopActs(bike).归还设备())
  })
  daysAgo(22, () => withdraw(30).打款())
  daysAgo(20, () => withdraw(50).驳回())
  daysAgo(9, () => {
    topUp(200)
    const [, swaps] = ask('/meal/selectMealByShopId', { shopId: '1001', type: 6 })
    // 720 hours are 30 days, so an order opened 9 days ago is still in use, with 21 days left.
    const month = { dtype: 2, btype: 0, serviceTime: 720, price: 'month' } as const
    const { id: orderId } = rent(2, month, { batteryMeal: swaps.id })
    const plate = { userId: riderOf(me).id, number: '粤B82716', url: 'Upload/Image/Plate/1' }
    const { id: Device } = ask('/MemberVirtual/addMemberVirtual', plate)
    ask('/MealOrderController/orderBindDevice', { orderId, Device })
  })
  daysAgo(7, () => {
    topUp(50)
    ask('/BuyEnergyController/buyEnergy', { pay: 50 })
    askAsFriend('/MemberGroup/update', { userId: riderOf(friend).id, virtualId: 'T1001' })
    topUp(30, askAsFriend)
    const [fewSwaps] = ask('/meal/selectMealByShopId', { shopId: '1001', type: 6 })
    askAsFriend('/BuyElectricity/purchasePackage', { meal: fewSwaps.id })
    giveSwaps(me, bots[1], 2, '过期')
    giveSwaps(me, friend, 5, '领取')
  })
  charge('CD0755031', 6.7, 0.2)
  daysAgo(6, () => {
    topUp(200, askAsFriend)
    rentAndPayLater(2, askAsFriend)
  })
  charge('CD0755018', 4.4, 2.6)
  daysAgo(3, () => {
    topUp(500, ask, '/MemberPay')
    giveSwaps(friend, me, 3, '领取')
  })
  charge('CD0755018', 1.1, 4)
  daysAgo(0.2, () => {
    // Without an act these two gifts stay as they were added.
    giveSwaps(friend, me, 2)
    giveSwaps(me, bots[0], 1)
  })
  // About four minutes ago.
  daysAgo(0.003, () => topUp(50))
}
