import { numFixed } from '@/shell/text/text'

/** A stored-value card on sale. Amounts are in yuan. */
export interface CardOffer {
  RechargeableCardID: string
  RechargeableCardMoney: number
  /** The general coupons that come with it. */
  GeneralCouponMoney: number
}

export interface BalanceRecord {
  PayOrderID: string
  OrderTypeName: string
  OrderTime: string
  PayMoney: string
  ProductName?: string
  TradeNo?: string
  OrderCode?: string
}

export const LEAST_TOP_UP = 100

/** A typed amount cut to whole cents; undefined when it is no amount that can be topped up. */
export function customAmount(typed: string) {
  const isAmount = /^\d+(\.\d*)?$/.test(typed) && Number(typed) >= LEAST_TOP_UP
  return isAmount ? Number(numFixed(typed, 2)) : undefined
}

/** A member card that was bought as a gift, or received as one. */
export interface GiftCardRow {
  PayOrderID: string
  CardTypeStr: string
  ReceiveUserName: string
  AddTime: string
  /** 0 nobody has claimed it yet, 1 claimed. */
  RecordStatus: number
}

export interface ClaimedCard {
  CardTypeStr: string
  UserMembershipEndTime: string
}
