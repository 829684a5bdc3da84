/*
 * Keeps the riders' prepaid values: the member card, the energy card and the battery swaps, which
 * can also be given away. The balances are fields of the shared Rider object, while the lists here
 * record how they changed, the newest first. A member card is credited only when its payment
 * settles; energy and swaps are paid at once through spend. Swaps given away leave the giver
 * immediately and stay in the gift until it is claimed or ends.
 */
import { cents, yuan } from '../../src/shell/text/money.ts'
import { addAdminGroup } from '../core/admin.ts'
import { type Call, paged, refuse } from '../core/call.ts'
import { now, stamp } from '../core/clock.ts'
import { preparePayment } from '../core/payments.ts'
import type { TripController } from './controller.ts'
import { findMeal } from './meals.ts'
import { newId, rentalOrders } from './orders.ts'
import { amountOf, findRider, type Rider, signedInRider, spend } from './riders.ts'
import { checkTopUps } from './topUps.ts'

const newestFirst = (one: { time: number }, other: { time: number }) => other.time - one.time

/** An order of a member card, whose price can then be spent. Sums here are in cents. */
interface CardOrder {
  id: string
  rider: Rider
  amount: number
  time: number
  /**
   * The time of payment; undefined until then, which is what stateOf goes by.
   */
  paid?: number
}
const cardOrders: CardOrder[] = []
const UNPAID = 0
const PAID = 2
const stateOf = ({ paid }: CardOrder) => (paid ? PAID : UNPAID)

/** Purchases for charging cards. */
const energyPurchases: { id: string; rider: Rider; amount: number; time: number }[] = []

/** Battery swaps, bought separately or with a rental. */
const swapPurchases: { rider: Rider; shopId: string; swaps: number; times: number; time: number }[] = []
/**
 * The two sources are joined one after the other, so they need sorting again. A rental's created
 * stands in for the time, and purchases without swaps are dropped. The filter makes a new array,
 * so sorting leaves the shared lists as they are.
 */
const allSwaps = (rider: Rider) =>
  [...swapPurchases, ...rentalOrders.map(order => ({ ...order, time: order.created }))]
    .filter(purchase => purchase.rider === rider && purchase.times)
    .sort(newestFirst)

const WAITING = 0
const CLAIMED = 1
const WITHDRAWN = 2
const RETURNED = 3
const LAPSED = 4

/** Battery swaps that one rider gives another, who has to claim them. */
interface Gift {
  id: string
  from: Rider
  to: Rider
  /** The phone number of the receiving account: his own, or that of his group account. */
  phone: string
  /**
   * How many swaps the gift holds. They count in neither rider's frequency while it waits.
   */
  times: number
  status: number
  time: number
}
export const gifts: Gift[] = []
/**
 * 48 hours are 172,800,000 ms. setTimeout takes at most 2,147,483,647 ms, about 24.8 days, and
 * fires almost at once beyond that.
 */
const LIFE = 48 * 3600000

/**
 * Doesn't look at the status, so the gift must still be waiting; otherwise the swaps would be
 * credited again.
 */
function claim(gift: Gift) {
  gift.status = CLAIMED
  gift.to.frequency += gift.times
}
/** The gift wasn't claimed: the swaps go back to the giver. */
function end(gift: Gift, status: number) {
  // The timer also fires for gifts that were claimed or withdrawn long before. Without this line
  // their swaps would go back to the giver a second time.
  if (gift.status !== WAITING) return
  gift.status = status
  gift.from.frequency += gift.times
}
export const giftActs = (gift: Gift) => ({
  领取: () => claim(gift),
  撤回: () => end(gift, WITHDRAWN),
  返还: () => end(gift, RETURNED),
  过期: () => end(gift, LAPSED),
})

addAdminGroup('换电次数转赠', () =>
  gifts
    .filter(({ status }) => status === WAITING)
    .map(gift => ({
      id: gift.id,
      text: `${gift.from.account.UserName} → ${gift.to.account.UserName} · ${gift.times}次`,
      acts: giftActs(gift),
    })),
)

/**
 * Makes one handler for the giver's list and one for the receiver's, which differ only in the
 * field compared with the rider.
 */
const giftList = (side: 'from' | 'to') => (call: Call, token: string) => {
  const rider = signedInRider(token)
  const own = gifts.filter(gift => gift[side] === rider)
  return {
    list: paged(own, call).List.map(({ id, from, phone, times, status, time }) => ({
      id,
      frequency: times,
      status,
      createTime: stamp(time),
      reprintPhone: from.account.UserPhone,
      receivePhone: phone,
    })),
    total: own.length,
  }
}

export const cards: TripController = {
  '/MemberCardPackage/selectByUserType'(call, token) {
    const { member, voucher, wallet } = signedInRider(token, call.number('userId'))
    // Types other than these three give undefined and are refused. A balance of 0 is a valid
    // answer, hence the comparison with undefined.
    const left = { 1: member, 2: voucher, 4: wallet }[call.number('type')]
    return left === undefined ? refuse('您还没有该卡') : { remainingAmount: yuan(left) }
  },
  '/MemberPay'(call, token) {
    const rider = signedInRider(token, call.number('uid'))
    const amount = amountOf(call, 'payment')
    // Comes before the order is stored, so a refusal here leaves no unpaid order behind.
    checkTopUps()
    const order: CardOrder = { id: newId('card'), rider, amount, time: now() }
    // Listed as unpaid from now on, even if the payment is never completed.
    cardOrders.unshift(order)
    return preparePayment(rider.account, {
      amount,
      title: '出行会员卡',
      settle() {
        // The order is marked and the card credited in the same step, so a paid order and its
        // credit appear together.
        order.paid = now()
        rider.member += amount
      },
    })
  },
  '/GetMember'(call, token) {
    const rider = signedInRider(token)
    // The text is tested first because 0 is a real filter, for unpaid orders; testing the number
    // would take it for no filter.
    const own = cardOrders.filter(
      order => order.rider === rider && (!call.text('state') || call.number('state') === stateOf(order)),
    )
    return {
      records: paged(own, call).List.map(order => ({
        id: order.id,
        payment: yuan(order.amount),
        state: stateOf(order),
        creattime: stamp(order.time),
        paytime: order.paid ? stamp(order.paid) : '',
      })),
      total: own.length,
    }
  },

  '/BuyEnergyController/buyEnergy'(call, token) {
    const rider = signedInRider(token, call.number('uid'))
    const amount = amountOf(call, 'pay')
    // Paying comes first: if spend refuses, neither the energy nor the record is added.
    spend(rider, amount)
    rider.energy += amount
    energyPurchases.unshift({ id: newId('en'), rider, amount, time: now() })
  },
  '/BuyEnergyController/selectList'(call, token) {
    const rider = signedInRider(token)
    const own = energyPurchases.filter(purchase => purchase.rider === rider)
    return {
      list: paged(own, call).List.map(({ id, amount, time }) => ({
        id,
        status: 2,
        energy: yuan(amount),
        createTime: stamp(time),
      })),
      total: own.length,
    }
  },

  '/BuyElectricity/purchasePackage'(call, token) {
    const rider = signedInRider(token)
    const { shopId, price, times = 0 } = findMeal(call.number('meal'), 6)
    // swaps is the price in cents, while times is the number of swaps. '/BuyElectricity/selectAll'
    // accordingly writes swaps as pay and times as frequency.
    const swaps = cents(price)
    spend(rider, swaps)
    rider.frequency += times
    swapPurchases.unshift({ rider, shopId, swaps, times, time: now() })
  },
  '/BuyElectricity/selectAll'(call, token) {
    const own = allSwaps(signedInRider(token))
    return {
      list: paged(own, call).List.map(({ shopId, swaps, times, time }) => ({
        shop: shopId,
        pay: yuan(swaps),
        frequency: times,
        createTime: stamp(time),
      })),
      total: own.length,
    }
  },

  '/OrderFrequencyIncreaseController/add'(call, token) {
    const from = signedInRider(token)
    if (call.text('reprintPhone') !== from.account.UserPhone) refuse('只能转赠自己的换电次数')
    const phone = call.text('receivePhone')
    const to = findRider(phone)
    if (to === from) refuse('不能转赠给自己')
    const times = call.number('frequency')
    // Refuses fractions, NaN, zero and negative numbers; a negative one would add swaps to the
    // giver below.
    if (!Number.isInteger(times) || times < 1) refuse('转赠次数有误')
    if (times > from.frequency) refuse('剩余换电次数不足')
    // Taken off at once, so the same swaps can't be promised twice. A rider with 5 who gives 3 has
    // 2 left, and has 5 again if the gift lapses.
    from.frequency -= times
    const gift: Gift = { id: newId('gift'), from, to, phone, times, status: WAITING, time: now() }
    gifts.unshift(gift)
    // unref keeps a waiting gift from holding the process open for two days.
    setTimeout(() => end(gift, LAPSED), LIFE).unref()
  },
  '/OrderFrequencyIncreaseController/giftRecord': giftList('from'),
  '/OrderFrequencyIncreaseController/receiveRecords': giftList('to'),
  '/OrderFrequencyIncreaseController/receive'(call, token) {
    const gift = gifts.find(({ id }) => id === call.text('id')) ?? refuse('转赠记录不存在')
    if (gift.to !== signedInRider(token)) refuse('该转赠不属于您')
    // Keeps the rule that claim relies on: a second call for the same gift stops here.
    if (gift.status !== WAITING) refuse('该转赠已失效或已领取')
    claim(gift)
  },
}
