import { flag, id, number, type Read, record, text } from '@/shell/api/record'
import { chinaMoment } from '@/shell/text/chinaTime'
import { cents, priceText } from '@/shell/text/money'

/** What every coupon of a shop nearby tells, to take or held. */
const coupon = {
  CouponsName: text,
  /** Yuan off, or with `RATE` a rate: 8.5 leaves 85 %. */
  AmountType: number,
  Amount: number,
  /** The sum in yuan from which it counts, 0 for any. */
  Conditions: number,
}
export type Coupon = Pick<OwnCoupon, keyof typeof coupon>

export const RATE = 2

export const couponWorth = ({ AmountType, Amount }: Coupon) =>
  `${priceText(Amount)}${AmountType === RATE ? '折' : '元'}`

export const couponCondition = ({ Conditions }: Coupon) =>
  Conditions >= 1 ? `满${priceText(Conditions)}元可减` : Conditions > 0 ? '' : '无门槛'

/** A coupon that the user holds. */
export const OwnCoupon = record({
  ...coupon,
  CouponsId: id,
  /** In days; above 0 it counts before the end. */
  FixedTime: number,
  EndTime: text,
})
export type OwnCoupon = Read<typeof OwnCoupon>

export const couponValidity = ({ FixedTime = 0, EndTime }: { FixedTime?: number; EndTime: string }) =>
  `有效期：${FixedTime > 0 ? `${FixedTime}天` : EndTime.split(' ')[0]}`

/** Why a coupon can't be used on an order of so many yuan, or ''. It counts to the end of its last second. */
export function whyNotUsable({ EndTime, Conditions }: OwnCoupon, price: number, now = Date.now()) {
  const isShort = cents(Conditions) > cents(price)
  const isOver = now >= chinaMoment(EndTime) + 1000
  if (isOver) return isShort ? '已过期 未达到满减' : '已过期'
  return isShort ? '未到达满减' : ''
}

const toTake = {
  ...coupon,
  CouponsID: id,
  ShopId: id,
  /** Whether the user may take one more. */
  ReceiveState: flag,
}
/** A coupon on the page of a shop. */
export const ShopCoupon = record({ ...toTake, EndTime: text })
export type ShopCoupon = Read<typeof ShopCoupon>

/** A coupon that a shop, or the platform for all of them, lets users take. */
export const OfferedCoupon = record({
  ...toTake,
  ShopPortraitImageUrl: text,
  /** Whether it counts from a sum, or with `ANY_SUM` always. */
  CouponsType: number,
  UserLimit: number,
  /** How many the user has. */
  CouponsNumber: number,
  /** How many were issued, -1 without end, and how many of them are left. */
  TotalNumber: number,
  Circulation: number,
  /** The share that is taken, 0 to 1, or ''. */
  Remaining: text,
})
export type OfferedCoupon = Read<typeof OfferedCoupon>

export const ANY_SUM = 2

/** How much of an issue is taken, in whole percent; undefined when it isn't limited or unknown. */
export function takenPercent({ Remaining, TotalNumber }: OfferedCoupon) {
  if (Remaining === '' || TotalNumber === -1) return undefined
  // 0.57 times 100 is a little less than 57
  return Math.floor(Math.round(Number(Remaining) * 1e6) / 1e4)
}

/** A coupon after the user has taken one more of it. */
export function afterTaking(coupon: OfferedCoupon): OfferedCoupon {
  const { TotalNumber, UserLimit } = coupon
  const [CouponsNumber, Circulation] = [coupon.CouponsNumber + 1, coupon.Circulation - 1]
  const Remaining = TotalNumber > 0 ? String((TotalNumber - Circulation) / TotalNumber) : coupon.Remaining
  return { ...coupon, CouponsNumber, Circulation, Remaining, ReceiveState: CouponsNumber < UserLimit }
}
