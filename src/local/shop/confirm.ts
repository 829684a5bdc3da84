import { id, number, type Read, record, text } from '@/shell/api/record'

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
  (VIPDiscountAmount ? MemberPrice : Price) * quantity
