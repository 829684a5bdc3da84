import { $request } from '@/shell/api/request'

/** Whether the user's balance allows more coupons, and the least one that does, in yuan. Nothing when refused. */
export async function balanceForCoupons() {
  // the amount comes as the message of a success, which `call` leaves out
  const { ErrorCode, Data, Msg } = await $request<unknown>({
    url: 'UserCoupons/VerifyUserBalance',
    showLoading: false,
  })
  return ErrorCode === 200 ? { isEnough: String(Data) !== '0', least: Msg } : undefined
}
