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
}

export const readConfirm = (answer: SetMealConfirm) =>
  complete(answer, {
    numbers: ['Price', 'MemberPrice', 'VIPDiscountAmount', 'Subtotal'],
    texts: ['ShopName', 'ProductName', 'UserPhone'],
  })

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
