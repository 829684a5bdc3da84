import { md5, sha1 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { quietCall } from '../api/call'
import { flag, record, text } from '../api/record'
import { notice } from '../page/dialogs'
import type { Page } from '../page/page'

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

const Trial = record({ status: flag, message: text })
/** May the pay password be typed now? After too many wrong ones the server tells the user when. */
export async function mayTypePayPassword() {
  const answer = await quietCall('PayPwd/PayPwdErrorNumber', {}).then(Trial)
  if (!answer?.status) notice(answer?.message)
  return !!answer?.status
}
