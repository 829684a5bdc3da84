import { isRiderPhone } from '@/shell/text/checks'

/** What is wrong with the phone number of the receiver of battery swaps; '' when it can be used. */
export function receiverFault(phone: string, own: string) {
  if (!phone) return '手机号码不能为空'
  if (!/^\d+$/.test(phone)) return '请输入合适的11位手机号码'
  if (!isRiderPhone(phone)) return '你输入手机号码格式有误!'
  return phone === own ? '不能转赠是自己' : ''
}
