import { reactive } from 'vue'
import { listOf } from '@/shell/api/answer'
import { granted, once } from '@/shell/api/once'
import { $request } from '@/shell/api/request'

/** A coupon that users may take. */
interface Offered {
  CouponsID: string
  CouponsName: string
  ShopId?: string
}

interface Taken {
  /** 1 or true when the coupon is the user's now. */
  AddState: number | boolean
  Msg: string
}

/** Takes a coupon. Whether the user has it in the end his own coupons tell: somebody else may have taken the last one. */
export const takeCoupon = ({ CouponsID, CouponsName, ShopId }: Offered) =>
  once<Taken | null>(
    { url: 'UserCoupons/AddUserCoupons', data: { shopCouponsId: CouponsID }, showLoading: false },
    {
      added: async isNew => {
        const data = { pageIndex: 1, pageSize: 100 }
        const answer = await $request({ url: 'UserCoupons/GetUserCoupons', method: 'POST', data, showLoading: false })
        const own = listOf<Offered>(granted(answer)?.List)
        const isIt = (coupon: Offered) => coupon.CouponsName === CouponsName && (!ShopId || coupon.ShopId === ShopId)
        const isTaken = own.filter(isIt).some((_, place) => isNew(place))
        return isTaken && { AddState: 1, Msg: '领取成功' }
      },
      name: () => CouponsName,
    },
  )

/**
 * Wraps what a tap on a coupon does. While that runs a second tap on the same coupon does nothing; the others don't
 * wait for it.
 */
export function useTaking<Coupon extends Offered>(take: (coupon: Coupon) => Promise<unknown>) {
  const onTheirWay = reactive(new Set<string>())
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
