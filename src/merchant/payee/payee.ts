import { call } from '@/shell/api/call'
import { list, type Read, record, text } from '@/shell/api/record'
import { personal } from '@/shell/store/personal'

/** The kinds of account that can receive a store's money. */
export const ALIPAY = '1'
export const WECHAT = '2'
export const CARD = '3'

/** The account that receives a store's money. */
export interface Payee {
  /** '' until one was chosen. */
  kind: string
  /** The `Id` of the bank card. */
  card: string
}
/** Hands the choice of the account page to the application form. */
export const chosenPayee = personal<Payee | undefined>(() => undefined)

/** The accounts that the user has bound. Names are '' where none is bound. */
const Accounts = record({
  WechatUserName: text,
  AlipayUserName: text,
  bankList: list(record({ Id: text, BankCardIcon: text, BankCardName: text, BankCardNumber: text })),
})
export type Accounts = Read<typeof Accounts>
export const noAccounts = () => Accounts({})!

/** Undefined when the server doesn't tell. */
export const askForAccounts = (showLoading?: boolean) =>
  call('BindWechatOrAlipay/IfBindWechatOrAlipay', {}, { showLoading }).then(Accounts)

/** The name of a receiving account, '' when none was chosen, or its card is gone. */
export function payeeName({ kind, card }: Payee, { bankList }: Accounts) {
  if (kind === ALIPAY) return '支付宝'
  if (kind === WECHAT) return '微信'
  const own = kind === CARD && bankList.find(({ Id }) => Id === card)
  return own ? `${own.BankCardName || '银行卡'}(${own.BankCardNumber.slice(-4)})` : ''
}
