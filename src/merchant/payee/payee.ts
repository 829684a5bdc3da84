import { complete, listOf } from '@/shell/api/answer'
import { granted } from '@/shell/api/once'
import { $request } from '@/shell/api/request'
import { personal } from '@/shell/store/personal'

/** By these numbers the server knows what a store is paid to. */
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
/** What the person has chosen, until the application takes it. */
export const chosenPayee = personal<Payee | undefined>(() => undefined)

interface BankCard {
  Id: string
  BankCardIcon: string
  BankCardName: string
  BankCardNumber: string
}
export interface Accounts {
  /** Names of the bound accounts, '' where none is bound. */
  WechatUserName: string
  AlipayUserName: string
  bankList: BankCard[]
}
export const noAccounts = (): Accounts => ({ WechatUserName: '', AlipayUserName: '', bankList: [] })

/** The accounts that are bound by now; nothing when the server doesn't tell. */
export async function askForAccounts(showLoading?: boolean) {
  const url = 'BindWechatOrAlipay/IfBindWechatOrAlipay'
  const bound = granted(await $request<Accounts | null>({ url, method: 'POST', showLoading }))
  if (!bound) return
  const accounts = complete(bound, { texts: ['WechatUserName', 'AlipayUserName'] })
  const bankList = listOf<BankCard>(accounts.bankList).map(card => complete(card, { texts: ['Id', 'BankCardNumber'] }))
  return { ...accounts, bankList }
}

/** What a receiving account is called, '' when it isn't there (any more). */
export function payeeName({ kind, card }: Payee, { bankList }: Accounts) {
  if (kind === ALIPAY) return '支付宝'
  if (kind === WECHAT) return '微信'
  const own = kind === CARD && bankList.find(({ Id }) => Id === card)
  return own ? `${own.BankCardName ?? '银行卡'}(${own.BankCardNumber.slice(-4)})` : ''
}
