import { Hono } from 'hono'
import type { Controller } from '../core/call.ts'
import { signedIn } from '../core/call.ts'
import { paymentStatus, settlePayment } from '../core/payments.ts'

export const payments: Controller = {
  'Pay/PayOrderQuery': signedIn(paymentStatus),
}

export const paymentRoutes = new Hono()

/** The stand-ins of the payment sheets report here that a person has paid. */
paymentRoutes.post('/pay/settle', async context => {
  const { order } = await context.req.json()
  const id = typeof order === 'string' ? new URLSearchParams(order).get('out_trade_no') : order?.prepayid
  settlePayment(String(id))
  return context.body(null, 200)
})
