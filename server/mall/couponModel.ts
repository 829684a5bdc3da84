import { cents, yuan } from '../../src/shell/text/money.ts'
import { type Account, perUser, secret } from '../core/accounts.ts'
import { refuse } from '../core/call.ts'
import { now, stamp } from '../core/clock.ts'

/** A coupon that a user holds. Amounts are in yuan. */
interface UserCoupon {
  CouponsId: string
  CouponsName: string
  /** The shop it counts in, or "Admin" for the whole mall. */
  ShopId: string
  /** 1 a mall shop or the whole mall, 2 a shop nearby. */
  ShopType: 1 | 2
  Amount: number
  /** 1 yuan off; 2 a rate: 8.5 leaves 85 %. Only shops nearby give those. */
  AmountType: 1 | 2
  /** The least sum for which it counts. `CouponsType` is 2 when there is none. */
  Conditions: number
  CouponsType: 1 | 2
  Rules: string
  end: number
  isUsed: boolean
}

const DAY = 86400000

const held = perUser((): UserCoupon[] => [
  newCoupon({ CouponsName: '新人见面礼', Amount: 5, Conditions: 49, Rules: '全场实物商品可用，活动商品除外' }),
])

function newCoupon(given: Partial<UserCoupon>, days = 30): UserCoupon {
  return {
    CouponsId: secret(),
    CouponsName: '平台通用券',
    ShopId: 'Admin',
    ShopType: 1,
    Amount: 0,
    AmountType: 1,
    Conditions: 0,
    CouponsType: given.Conditions ? 1 : 2,
    Rules: '活动商品不可叠加使用',
    end: now() + days * DAY,
    isUsed: false,
    ...given,
  }
}

/** 1 usable, 2 expired, 3 used. */
const couponState = (coupon: UserCoupon) => (coupon.isUsed ? 3 : coupon.end < now() ? 2 : 1)

/** The user's coupons as the app reads them, the newest first. */
export const couponsOf = (account: Account) =>
  held(account).map(coupon => ({ ...coupon, CouponsState: couponState(coupon), EndTime: stamp(coupon.end) }))

export function giveCoupon(account: Account, given: Partial<UserCoupon>, days?: number) {
  const coupon = newCoupon(given, days)
  held(account).unshift(coupon)
  return coupon
}

/** Why a coupon can't be used on goods of one shop, whose sum without freight and activity goods is in yuan, or ''. */
export function couponFault(coupon: UserCoupon | undefined, shopId: string, sum: number) {
  if (!coupon || couponState(coupon) !== 1) return '优惠券已失效'
  if (coupon.ShopId !== 'Admin' && coupon.ShopId !== shopId) return '该店铺不能使用此优惠券'
  if (coupon.CouponsType === 1 && coupon.Conditions > sum) return `订单未满${coupon.Conditions}元，不能使用优惠券`
  return ''
}

/** What a coupon takes off a sum, both in cents. */
export const cutBy = ({ AmountType, Amount }: UserCoupon, sum: number) =>
  AmountType === 2 ? sum - Math.round((sum * Amount) / 10) : cents(Amount)

/** Uses a coupon on goods of one shop. Returns the discount in yuan and a function that undoes it. */
export function spendCoupon(account: Account, id: string, shopId: string, sum: number) {
  const coupon = held(account).find(coupon => coupon.CouponsId === id)
  const fault = couponFault(coupon, shopId, sum)
  if (!coupon || fault) refuse(fault)
  coupon.isUsed = true
  return { amount: yuan(cutBy(coupon, cents(sum))), giveBack: () => void (coupon.isUsed = false) }
}
