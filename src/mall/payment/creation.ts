import { Refused } from '@/shell/api/errors'
import { callOnce, type Trace } from '@/shell/api/once'
import { cents } from '@/shell/text/money'
import { isOrder } from '../orders/orderCalls'
import { isPaid } from '../orders/order'
import { Payment, thingsOn, type Bill } from './bill'
import { creation } from './kinds'
import { BALANCE } from './methods'
import { PaymentKind } from './paymentKind'
import type { PayMethod } from './useMethods'

/** Whether all mall orders on a bill are paid, by whatever payment. */
export const arePaid = async ({ orderId }: Bill) =>
  (await Promise.all([orderId].flat().map(id => isOrder(id, isPaid)))).every(Boolean)

/** How to find out whether a payment from the balance was made whose response got lost. */
const traceOf = (bill: Bill): Trace =>
  bill.kind === PaymentKind.ORDER
    ? { changed: () => arePaid(bill) }
    : { records: { name: '余额明细', path: 'shopPage/order/fefilldetail' } }

/**
 * Creates a payment. `isPaid` means that nobody has to collect it any more. Whichever way the user chooses, nothing is
 * paid again before it is known what an earlier try has led to.
 */
export async function createPayment(bill: Bill, method: PayMethod, userPayPwd: string) {
  const paysAtOnce = method.PayType === BALANCE || !cents(bill.price)
  const { url, data } = creation(bill, method, userPayPwd)
  const options = { ...traceOf(bill), intent: thingsOn(bill), isHarmless: !paysAtOnce }
  const answer = await callOnce(url, data, options).catch(async error => {
    // a server takes one payment for an order, and that may have come from another phone
    const mayBePaid = error instanceof Refused && bill.kind === PaymentKind.ORDER
    if (mayBePaid && (await arePaid(bill).catch(() => false))) return true
    throw error
  })
  // an earlier try has gone through
  if (answer && typeof answer !== 'object') return { isPaid: true }
  return { isPaid: paysAtOnce, payment: Payment(answer) }
}
