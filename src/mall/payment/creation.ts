import { callOnce, isInDoubt, type Trace } from '@/shell/api/once'
import { cents } from '@/shell/text/money'
import { isPaid } from '../orders/order'
import { isOrder } from '../orders/orderCalls'
import { type Bill, knownPrice, ordersOn, Payment } from './bill'
import { creation } from './kinds'
import { BALANCE } from './methods'
import { PaymentKind } from './paymentKind'
import type { PayMethod } from './useMethods'

/** Whether all orders of a bill are paid, be it on another phone. */
export const arePaid = async ({ orderId }: Bill) =>
  (await Promise.all([orderId].flat().map(id => isOrder(id, isPaid)))).every(Boolean)

/** How to find out whether a payment from the balance was made whose response got lost. */
const traceOf = (bill: Bill): Trace =>
  bill.kind === PaymentKind.ORDER
    ? { changed: () => arePaid(bill) }
    : { records: { name: '余额明细', path: 'shopPage/order/fefilldetail' } }

/** What must not be paid twice. */
const intentOf = (bill: Bill) => (bill.kind === PaymentKind.ORDER ? ordersOn(bill) : [bill.kind, knownPrice(bill)])

/** Whether the balance may have paid, though no response has come. */
export const mayBePaid = (bill: Bill) => isInDoubt(creation(bill).url, intentOf(bill))

/**
 * Creates a payment. `isPaid` means that nobody has to collect it any more. The balance pays once the pay password is
 * typed.
 */
export async function createPayment(bill: Bill, method: PayMethod, typePassword: () => Promise<string>) {
  const isFromBalance = method.PayType === BALANCE
  const paysAtOnce = isFromBalance || !cents(bill.price)
  const { url, data } = creation(bill, method)
  const answer = await callOnce(url, data, {
    ...traceOf(bill),
    intent: intentOf(bill),
    isHarmless: !paysAtOnce,
    prepare: async () => (isFromBalance ? { userPayPwd: await typePassword() } : undefined),
  })
  // true: an earlier one has gone through
  return { isPaid: paysAtOnce || answer === true, payment: Payment(answer) }
}
