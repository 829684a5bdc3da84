import { reactive } from 'vue'
import { found, granted } from '@/shell/api/call'
import { once } from '@/shell/api/once'
import { flag, isSame, record, text } from '@/shell/api/record'
import { askForCoupons } from './couponCalls'
import type { ShopCoupon, UserCoupon } from './coupons'

/** A coupon that users may take. */
type Offered = Pick<ShopCoupon, 'CouponsID' | 'CouponsName'> & Partial<Pick<ShopCoupon, 'ShopId'>>

/** `AddState`: the coupon is the user's now. */
const Taken = record({ AddState: flag, Msg: text })

/** Takes a coupon. After a lost response it is looked for among the user's own coupons. */
export async function takeCoupon({ CouponsID, CouponsName, ShopId }: Offered) {
  const answer = await once<unknown>(
    { url: 'UserCoupons/AddUserCoupons', data: { userId: '', shopCouponsId: CouponsID }, showLoading: false },
    {
      async added(isNew) {
        const { List } = await askForCoupons({ pageIndex: 1, pageSize: 100 })
        const isIt = (coupon: UserCoupon) =>
          coupon.CouponsName === CouponsName && (!ShopId || isSame(coupon.ShopId, ShopId))
        return List.filter(isIt).some((_, place) => isNew(place)) && { AddState: 1, Msg: '领取成功' }
      },
      name: () => CouponsName,
    },
  )
  // this call alone gives the reason of a refusal as its data
  const { Data } = answer
  const taken = granted(typeof Data === 'string' ? { ...answer, Msg: Data } : answer)
  return found(Taken(taken), '领取失败，请稍后再试')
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
