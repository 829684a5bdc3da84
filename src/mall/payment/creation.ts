import { askOnce, callOnce, type Trace } from '@/shell/api/once'
import { unsettled } from '@/shell/api/unsettled'
import { cents } from '@/shell/text/money'
import { isOrder } from '../orders/orderCalls'
import { isPaid } from '../orders/order'
import { Payment, thingsOn, type Bill } from './bill'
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

/** Asks about an earlier payment from the balance, before the pay password is typed. */
export async function askAboutLast(bill: Bill, method: PayMethod) {
  const trace = traceOf(bill)
  if ('records' in trace) await askOnce(creation(bill, method, '').url, { ...trace, intent: thingsOn(bill) })
}

/** Whether the balance may have paid, though no response has come. */
export const isInDoubt = (bill: Bill, method?: PayMethod) =>
  !!method && unsettled(creation(bill, method, '').url, thingsOn(bill)).get() !== undefined

/** Creates a payment. `isPaid` means that nobody has to collect it any more. */
export async function createPayment(bill: Bill, method: PayMethod, userPayPwd: string) {
  const paysAtOnce = method.PayType === BALANCE || !cents(bill.price)
  const { url, data } = creation(bill, method, userPayPwd)
  const answer = await callOnce(url, data, {
    ...traceOf(bill),
    intent: thingsOn(bill),
    isHarmless: !paysAtOnce,
    isAsked: method.PayType === BALANCE,
  })
  // true: an earlier one has gone through
  return { isPaid: paysAtOnce || answer === true, payment: Payment(answer) }
}
