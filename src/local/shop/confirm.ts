import { complete } from '@/shell/api/answer'
import { cents, yuan } from '@/shell/text/money'

/** A set meal as the server prices it for the user. Amounts are in yuan. */
export interface SetMealConfirm {
  ProductId: string
  ShopId: string
  ProductSpecsId: string
  ImagePath: string
  ShopName: string
  ProductName: string
  Price: number
  MemberPrice: number
  /** What his membership takes off the whole order. */
  VIPDiscountAmount: number
  /** What is to be paid. */
  Subtotal: number
  UserPhone: string
  /** The coupon that the server proposes, if there is one, and what it takes off, as a text. */
  FavorableCoupons?: string | null
  FavorableCouponsAmount?: string | null
}

export const readConfirm = (answer: SetMealConfirm) =>
  complete(answer, {
    numbers: ['Price', 'MemberPrice', 'VIPDiscountAmount', 'Subtotal'],
    texts: ['ShopName', 'ProductName', 'UserPhone'],
  })

let latest = ''
/** The text by which a page hands over what it has just asked for. */
export const handOver = (answer: SetMealConfirm) => (latest = JSON.stringify(answer))
/** Has it just been handed over? After a reload the address still holds it, and its prices may be out of date. */
export function isFresh(text?: string) {
  const isLatest = text === latest
  latest = ''
  return isLatest
}

/** What the page before hands over in its address; undefined when that can't be read. */
export function handedOver(text = ''): SetMealConfirm | undefined {
  try {
    const answer = JSON.parse(text)
    return answer?.ProductId ? readConfirm(answer) : undefined
  } catch {
    return undefined
  }
}

/** The sum that decides which coupons count: at the price that this user pays. */
export const sumForCoupons = ({ MemberPrice, Price, VIPDiscountAmount }: SetMealConfirm, quantity: number) =>
  yuan(cents(VIPDiscountAmount ? MemberPrice : Price) * quantity)
