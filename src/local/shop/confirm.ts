import { id, number, record, text, type Read } from '@/shell/api/record'
import { cents, yuan } from '@/shell/text/money'

/** A set meal as the server prices it for the user. Amounts are in yuan. */
export const SetMealConfirm = record({
  ProductId: id,
  ShopId: id,
  ProductSpecsId: id,
  ImagePath: text,
  ShopName: text,
  ProductName: text,
  Price: number,
  MemberPrice: number,
  /** What his membership takes off the whole order. */
  VIPDiscountAmount: number,
  /** What is to be paid. */
  Subtotal: number,
  UserPhone: text,
  /** The coupon that the server proposes, '' for none, and what it takes off, as a text. */
  FavorableCoupons: id,
  FavorableCouponsAmount: text,
})
export type SetMealConfirm = Read<typeof SetMealConfirm>

let latest = ''
/** The text by which a page hands over the price that it has just loaded. */
export const handOver = (confirmed: SetMealConfirm) => (latest = JSON.stringify(confirmed))
/** Has it just been handed over? After a reload the address still holds it, and its prices may be out of date. */
export function isFresh(text?: string) {
  const isLatest = text === latest
  latest = ''
  return isLatest
}

/** What the page before hands over in its address; undefined when that can't be read. */
export function handedOver(text = ''): SetMealConfirm | undefined {
  try {
    const confirmed = SetMealConfirm(JSON.parse(text))
    return confirmed?.ProductId ? confirmed : undefined
  } catch {
    return undefined
  }
}

/** The sum that decides which coupons count: at the price that this user pays. */
export const sumForCoupons = ({ MemberPrice, Price, VIPDiscountAmount }: SetMealConfirm, quantity: number) =>
  yuan(cents(VIPDiscountAmount ? MemberPrice : Price) * quantity)
