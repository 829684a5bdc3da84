import { listOf } from '@/shell/api/answer'
import { granted, once, type Trace } from '@/shell/api/once'
import { $request } from '@/shell/api/request'
import { cents } from '@/shell/text/money'
import { latestMonths } from '@/shell/text/text'
import { hasCome, readRecord, sumOf, type BalanceRecord } from '../cards/cards'
import { isOrder } from '../orders/askForOrder'
import { isPaid } from '../orders/order'
import { thingsOn, type Bill } from './bill'
import type { Created } from './collect'
import { creation } from './kinds'
import { BALANCE, type PayMethod } from './methods'
import { PaymentKind } from './paymentKind'

/** Are the orders of the mall that stand on a bill paid, by whatever payment? */
export const arePaid = async ({ orderId }: Bill) =>
  (await Promise.all([orderId].flat().map(id => isOrder(id, isPaid)))).every(Boolean)

/** What the balance has lately paid out, and taken in. */
async function newestRecords() {
  const ask = (month: string) =>
    $request<{ List: BalanceRecord[] } | null>({
      url: 'RechargeableCard/GetBalancePayOrders',
      method: 'POST',
      data: { pageIndex: 1, pageSize: 20, month },
      showLoading: false,
    })
  const answers = await Promise.all(latestMonths().map(ask))
  return answers.flatMap(answer => listOf<BalanceRecord>(granted(answer)?.List)).map(readRecord)
}

/** By this a payment is known whose answer got lost. */
const traceOf = (bill: Bill): Trace<string> =>
  bill.kind === PaymentKind.ORDER
    ? { changed: () => arePaid(bill) }
    : {
        added: async isNew =>
          (await newestRecords())
            .filter(record => isNew(record.PayOrderID) && !hasCome(record) && sumOf(record) === cents(bill.price))
            .map(({ OrderTime, OrderTypeName, PayMoney }) => `${OrderTime} ${OrderTypeName} ${PayMoney}`)
            .join('\n'),
        name: String,
      }

interface Creation {
  /** Nobody has to collect it any more. */
  isPaid: boolean
  created?: Created | null
  /** Why there is none. */
  Msg?: string
}

/**
 * Creates a payment. Whichever way the person chooses, nothing is paid again before it is known what has become of an
 * earlier try.
 */
export async function createPayment(bill: Bill, method: PayMethod, userPayPwd: string): Promise<Creation> {
  const paysAtOnce = method.PayType === BALANCE || !cents(bill.price)
  const { ErrorCode, Data, Msg } = await once<Created | string | true | null>(
    { ...creation(bill, method, userPayPwd), intent: thingsOn(bill), isHarmless: !paysAtOnce },
    traceOf(bill),
  )
  if (ErrorCode !== 200) {
    // a server takes one payment for an order, and that may have come from another phone
    const isPaid = bill.kind === PaymentKind.ORDER && (await arePaid(bill).catch(() => false))
    return { isPaid, Msg }
  }
  // an earlier try has gone through
  if (typeof Data !== 'object') return { isPaid: true }
  return { isPaid: paysAtOnce, created: Data, Msg }
}
