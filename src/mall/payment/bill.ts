import { cents, yuan } from '@/shell/text/money'
import type { PayType } from '@/shell/store/appStore'
import { kinds, type Bill } from './kinds'

export const WECHAT = 1
export const ALIPAY = 2
export const BALANCE = 4
/** `PayPlatform` of a payment that runs on a page outside the app. */
export const OUTSIDE = 3

export interface PayMethod {
  PayType: number
  PayMethodId: string
  PayPlatform: number
  PayName: string
  PayIco: string
}

/** Can the app collect a payment of this method? The server may offer more. */
export const isKnown = ({ PayType }: PayMethod) => [WECHAT, ALIPAY, BALANCE].includes(PayType)

const amount = (given: unknown) => {
  const value = yuan(cents(given as string))
  return value >= 0 ? value : undefined
}

/** An order that comes by the page's address counts before one that a page has handed over. */
export function billOf(
  query: Record<string, string | undefined>,
  handOff: { payType: PayType; orderId: string | string[] },
  now = Date.now(),
): Bill {
  const begun = new Map()
  // its price is the server's to tell
  if (query.shuobei_orderid) return { kind: 'movie', orderId: query.shuobei_orderid, goods: {}, begun }
  if (query.ticketOrder)
    return { kind: 10, orderId: query.ticketOrder, price: amount(query.ticketAmount), goods: {}, begun }
  const { payOrderTypeEnum, payprice, payOrderTypeLine, paytime = 0 } = handOff.payType
  return {
    kind: payOrderTypeEnum && kinds[payOrderTypeEnum] ? payOrderTypeEnum : undefined,
    orderId: handOff.orderId,
    price: amount(payprice),
    deadline: payOrderTypeEnum === 4 && payOrderTypeLine ? now + paytime : undefined,
    goods: handOff.payType,
    begun,
  }
}

/** Has the selling page made an order? Cards and gifts come into being with their payment. */
export const hasOrder = ({ kind }: Bill) => kind === 'movie' || (!!kind && kind >= 4 && kind <= 11)

/** The call that creates the payment. The password travels as its digest, and only when the balance pays. */
export function creation(bill: Bill, { PayType, PayMethodId }: PayMethod, userPayPwd: string) {
  const { create, body } = kinds[bill.kind!]
  return {
    url: typeof create === 'string' ? create : create(bill),
    method: 'POST',
    data: { payType: PayType, payMethodId: PayMethodId, ...body(bill, userPayPwd) },
  }
}

/** The time left as hours, minutes and seconds. */
export function clock(ms: number) {
  const seconds = Math.ceil(Math.max(0, ms) / 1000)
  return [seconds / 3600, (seconds / 60) % 60, seconds % 60].map(part => String(Math.floor(part)).padStart(2, '0'))
}

/**
 * The answer to a payment from the balance got lost. Did the money go? The balance tells, since nothing else
 * names that payment.
 */
export const hasPaid = (before: number, after: number, price: number) =>
  price > 0 && cents(before) - cents(after) === cents(price)
