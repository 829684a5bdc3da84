import { id, number, type Read, record, text } from '@/shell/api/record'
import { personal } from '@/shell/store/personal'
import { cutDecimals } from '@/shell/text/text'

/** A stored-value card on sale. Amounts are in yuan. */
export const StoredValueCard = record({
  RechargeableCardID: id,
  RechargeableCardMoney: number,
  /** The general coupons that come with it. */
  GeneralCouponMoney: number,
})
export type StoredValueCard = Read<typeof StoredValueCard>

/** What the general coupons are worth that came with the card just paid for, as our own server says. It is told once. */
export const couponMoney = personal(() => '')

/** Money that has come to the balance or gone from it. */
export const BalanceRecord = record({
  PayOrderID: id,
  OrderTypeName: text,
  OrderTime: text,
  /** As the server writes it, with a plus for what has come. */
  PayMoney: text,
  ProductName: text,
  TradeNo: text,
  OrderCode: text,
})
export type BalanceRecord = Read<typeof BalanceRecord>

export const hasCome = ({ PayMoney }: BalanceRecord) => PayMoney.startsWith('+')

export const LEAST_TOP_UP = 100

/** A typed amount cut to whole cents; undefined when it is no amount that can be topped up. */
export function customAmount(typed: string) {
  const isAmount = /^\d+(\.\d*)?$/.test(typed) && Number(typed) >= LEAST_TOP_UP
  return isAmount ? Number(cutDecimals(typed, 2)) : undefined
}

/** A member card that was bought as a gift, or received as one. */
export const GiftCardRow = record({
  PayOrderID: id,
  CardTypeStr: text,
  ReceiveUserName: text,
  AddTime: text,
  RecordStatus: number,
})
export type GiftCardRow = Read<typeof GiftCardRow>
export const UNCLAIMED = 0
export const CLAIMED = 1

export const ClaimedCard = record({ CardTypeStr: text, UserMembershipEndTime: text })
export type ClaimedCard = Read<typeof ClaimedCard>

/** What cards are good for, as a row of pictures. */
export const Advert = record({ ImagePath: text, AdvertName: text })
export type Advert = Read<typeof Advert>
