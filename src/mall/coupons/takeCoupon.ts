import { reactive } from 'vue'
import { granted, mustHave } from '@/shell/api/call'
import { flag, record, text } from '@/shell/api/record'
import { $request } from '@/shell/api/request'
import type { ShopCoupon } from './coupons'

/** A coupon that users may take. */
type Offered = Pick<ShopCoupon, 'CouponsID'>

/** `AddState`: the coupon is the user's now. */
const Taken = record({ AddState: flag, Msg: text })

/** Takes a coupon. */
export async function takeCoupon({ CouponsID }: Offered) {
  const data = { userId: '', shopCouponsId: CouponsID }
  const answer = await $request({ url: 'UserCoupons/AddUserCoupons', method: 'POST', data, showLoading: false })
  // this call alone gives the reason of a refusal as its data
  const { Data } = answer
  const taken = granted(typeof Data === 'string' ? { ...answer, Msg: Data } : answer)
  return mustHave(Taken(taken), '领取失败，请稍后再试')
}

/** Wraps the tap on a coupon like `useAction`, but for each coupon by itself. */
export function useTaking<Coupon extends Offered>(take: (coupon: Coupon) => Promise<unknown>) {
  const onTheirWay = reactive(new Set<Offered['CouponsID']>())
  async function run(coupon: Coupon) {
    const { CouponsID } = coupon
    if (onTheirWay.has(CouponsID)) return
    onTheirWay.add(CouponsID)
    try {
      await take(coupon)
    } finally {
      onTheirWay.delete(CouponsID)
    }
  }
  return Object.assign(run, { isBusy: ({ CouponsID }: Coupon) => onTheirWay.has(CouponsID) })
}
