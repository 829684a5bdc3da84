import { once } from '@/shell/once'
import { $request } from '@/shell/request'

interface Taken {
  /** 1 or true when the coupon is the user's now. */
  AddState: number | boolean
  Msg: string
}

/** Takes a coupon, by its `CouponsID`. When the answer gets lost `hasTaken` finds out what became of it. */
export const takeCoupon = (shopCouponsId: string, hasTaken: () => Promise<boolean>) =>
  once(
    `coupon ${shopCouponsId}`,
    () =>
      $request<Taken | null>({
        url: 'UserCoupons/AddUserCoupons',
        method: 'POST',
        data: { shopCouponsId },
        showLoading: false,
      }),
    async () => ((await hasTaken()) ? { ErrorCode: 200, Data: { AddState: 1, Msg: '领取成功' }, Msg: '' } : undefined),
  )
