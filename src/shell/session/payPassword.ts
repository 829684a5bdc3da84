import { md5, sha1 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { notice } from '../page/dialogs'
import type { Page } from '../page/page'
import { $request } from '../api/request'

/** Has to equal the server's. */
const SALT: string = import.meta.env.VITE_PAY_PASSWORD_SALT || 'LocalServicesPayPasswordSalt2026'

/** The one form in which a pay password leaves the page it was typed on; it is never stored. */
export const payPwdDigest = (digits: string) =>
  bytesToHex(sha1(utf8ToBytes(bytesToHex(md5(utf8ToBytes(digits + SALT)))))).toUpperCase()

/** Shows the way to someone who has no pay password yet. */
export async function offerPayPassword({ confirmDialog, navigateTo }: Page) {
  if (await confirmDialog({ title: '提示', content: '您暂未设置支付密码，是否前往设置' }))
    await navigateTo('navPage/minPage/setpaypsw')
}

/** May the pay password be typed now? After too many wrong ones the server tells the user when. */
export async function mayTypePayPassword() {
  const { ErrorCode, Data, Msg } = await $request<{ status: boolean; message: string } | null>({
    url: 'PayPwd/PayPwdErrorNumber',
    method: 'POST',
    showLoading: false,
  })
  const mayType = ErrorCode === 200 && !!Data?.status
  if (!mayType) notice(Data?.message || Msg)
  return mayType
}
