import { complete } from '@/shell/api/answer'
import { personal } from '@/shell/store/personal'
import { cents } from '@/shell/text/money'
import { cutDecimals } from '@/shell/text/text'

/** A stored-value card on sale. Amounts are in yuan. */
export interface CardOffer {
  RechargeableCardID: string
  RechargeableCardMoney: number
  /** The general coupons that come with it. */
  GeneralCouponMoney: number
}

/** What the general coupons are worth that came with a card just paid for, in yuan. Told once. */
export const broughtCoupons = personal(() => 0)

/** Money that has come to the balance or gone from it. */
export interface BalanceRecord {
  PayOrderID: string
  OrderTypeName: string
  OrderTime: string
  /** As the server writes it, with a plus for what has come. */
  PayMoney: string
  ProductName?: string
  TradeNo?: string
  OrderCode?: string
}
export const readRecord = (record: BalanceRecord) => complete(record, { texts: ['PayMoney'] })

export const hasCome = ({ PayMoney }: BalanceRecord) => PayMoney.startsWith('+')
/** The sum of a record in cents, whichever way it went. */
export const sumOf = ({ PayMoney }: BalanceRecord) => cents(PayMoney.replace(/[^\d.]/g, ''))

export const LEAST_TOP_UP = 100

/** A typed amount cut to whole cents; undefined when it is no amount that can be topped up. */
export function customAmount(typed: string) {
  const isAmount = /^\d+(\.\d*)?$/.test(typed) && Number(typed) >= LEAST_TOP_UP
  return isAmount ? Number(cutDecimals(typed, 2)) : undefined
}

/** A member card that was bought as a gift, or received as one. */
export interface GiftCardRow {
  PayOrderID: string
  CardTypeStr: string
  ReceiveUserName: string
  AddTime: string
  RecordStatus: number
}
export const UNCLAIMED = 0
export const CLAIMED = 1

export interface ClaimedCard {
  CardTypeStr: string
  UserMembershipEndTime: string
}
