import { ref, shallowRef } from 'vue'
import { call } from '@/shell/api/call'
import { orNothing } from '@/shell/api/errors'
import { flag, type Id, record } from '@/shell/api/record'
import { usePage } from '@/shell/page/page'
import { paths } from '@/shell/page/paths'
import { PaymentKind } from '../payment/paymentKind'
import { toPayment } from '../payment/toPayment'

const Payment = record({ IfPay: flag })

/** An order that the user has just placed, with its own amount: a card that he buys on the way has another one. */
interface Placed {
  orderId: Id | Id[]
  /** In yuan. */
  payprice: number
  /** The time at which it expires, where the payment page shows it. */
  until?: number
  isPaid?: boolean
}

/** Leads from a new order to its payment. A user without a stored-value card is offered one before. */
export function useAfterOrder() {
  const page = usePage()
  /** Whether he has such a card. */
  let isRecharge = true
  async function getIfPay() {
    const payment = await call('RechargeableCard/IfPayRechargeableCard').then(Payment).catch(orNothing)
    if (payment) isRecharge = payment.IfPay
  }

  /** Once it is there, the page has nothing left to confirm. */
  const made = shallowRef<Placed>()
  const isOffering = ref(false)
  function ordered(order: Placed) {
    made.value = order
    isOffering.value = !order.isPaid && !isRecharge
    return leadOn()
  }
  function decline() {
    isOffering.value = false
    return leadOn()
  }

  /** Opens the payment, or the order list. A user who has left the page finds the order in that list. */
  async function leadOn() {
    if (!made.value || isOffering.value || !page.isOnTop()) return
    const { orderId, payprice, until, isPaid } = made.value
    if (isPaid) return page.redirectTo(paths.orders)
    const paytime = until && until - Date.now()
    await toPayment(page, { payOrderTypeEnum: PaymentKind.ORDER, payprice, paytime }, { orderId, replace: true })
  }
  page.onShow(leadOn)

  return { made, isOffering, getIfPay, ordered, decline }
}
