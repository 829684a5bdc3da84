import { Hono } from 'hono'
import { html } from 'hono/html'
import { REFUND_ASKED, UNPAID } from '../../src/mall/orders/states.ts'
import {
  ALIPAY,
  ALIPAY_SHEET,
  BALANCE,
  OUTSIDE,
  type PayType,
  WECHAT,
  WECHAT_SHEET,
} from '../../src/mall/payment/methods.ts'
import { PaymentKind } from '../../src/mall/payment/paymentKind.ts'
import { yuan } from '../../src/shell/text/money.ts'
import { type Controller, refuse, signedIn, type SignedInCall } from '../core/call.ts'
import { businesses, createPayment, findPayment, paymentStatus, settlePayment } from '../core/payments.ts'
import { hasPayPassword, payPasswordLock } from '../core/payPassword.ts'
import { drawIcon } from '../core/pictures.ts'
import { balanceOf } from '../core/wallet.ts'
import { findOrder, markPaid } from './orderModel.ts'
import { partnerPage } from './partnerPage.ts'

/** One for each way to pay that the app knows, and two more that lead out of the app. */
const inApp = {
  [WECHAT]: { PayType: WECHAT, PayPlatform: WECHAT_SHEET, PayName: '微信支付', icon: 'wechat-pay' },
  [ALIPAY]: { PayType: ALIPAY, PayPlatform: ALIPAY_SHEET, PayName: '支付宝', icon: 'alipay' },
  [BALANCE]: { PayType: BALANCE, PayName: '余额支付', icon: 'wallet' },
} satisfies Record<PayType, object>
const methods = [
  ...Object.values(inApp),
  { PayType: WECHAT, PayPlatform: OUTSIDE, PayName: '微信小程序支付', icon: 'wechat-miniprogram' },
  { PayType: ALIPAY, PayPlatform: OUTSIDE, PayName: '支付宝网页支付', icon: 'alipay-web' },
].map(({ icon, ...method }) => ({ ...method, PayMethodId: icon, PayIco: `/pay/icon/${icon}` }))

/** Orders of the mall and of shops nearby are paid together or not at all. */
function payOrders(call: SignedInCall) {
  const orders = [...new Set(call.list('ordersId'))].map(id => findOrder(call.user, id))
  if (!orders.length) refuse('订单不存在')
  const checkUnpaid = () => {
    for (const { ProcessStatus: state } of orders)
      if (state !== UNPAID) refuse(state < REFUND_ASKED ? '该订单已支付' : '订单已取消，无法支付')
  }
  checkUnpaid()
  const method = call.number('payType')
  return createPayment(call, {
    amount: orders.reduce((sum, order) => sum + order.toPay, 0),
    title: '订单支付',
    settle() {
      checkUnpaid()
      for (const order of orders) markPaid(order, method)
    },
  })
}

export const payments: Controller = {
  'pay/GetPayMethod': signedIn(call =>
    // the balance can't buy balance
    methods.filter(
      ({ PayType }) => PayType !== BALANCE || call.number('payOrderType') !== PaymentKind.STORED_VALUE_CARD,
    ),
  ),
  'PayPwd/ExistPayPwd': signedIn(({ user }) => ({
    Status: hasPayPassword(user),
    AccountBalance: yuan(balanceOf(user)),
  })),
  'PayPwd/PayPwdErrorNumber': signedIn(({ user }) => {
    const message = payPasswordLock(user)
    return { status: !message, message }
  }),
  'Pay/AddPayOutOrder': signedIn(payOrders),
  'pay/InitiatePayment': signedIn(call => {
    const planFor = businesses.get(call.number('businessType')) ?? refuse('该业务暂未开通')
    return createPayment(call, planFor(call))
  }),
  'Pay/PayOrderQuery': signedIn(paymentStatus),
}

export const paymentRoutes = new Hono()

/** The mock payment sheets and mini program report a payment here. */
paymentRoutes.post('/pay/settle', async context => {
  const { order } = await context.req.json()
  const id =
    typeof order === 'string' ? new URLSearchParams(order.split('?').pop()).get('out_trade_no') : order?.prepayid
  const payment = findPayment(String(id))
  if (!payment) return context.notFound()
  settlePayment(payment)
  return context.body(null, 200)
})

const BLUE = '#1677ff'

/** The mock web page for payments by Alipay. */
paymentRoutes.get('/pay/alipay', context => {
  const payment = findPayment(context.req.query('sendMsg') ?? '')
  return context.html(
    partnerPage(
      '支付宝收银台',
      BLUE,
      payment?.state === 'open'
        ? html`<section style="text-align: center">
            <p>${payment.title}</p>
            <b>￥${yuan(payment.amount).toFixed(2)}</b>
            <button data-post="/pay/alipay/${payment.PayOrderID}">确认付款</button>
          </section>`
        : html`<section><p>${payment?.refusal || '该笔付款已完成或已关闭'}</p></section>`,
    ),
  )
})
paymentRoutes.post('/pay/alipay/:id', context => {
  const id = context.req.param('id')
  const payment = findPayment(id)
  if (payment) settlePayment(payment)
  if (payment?.state !== 'paid') return context.text(`/pay/alipay?sendMsg=${id}`)
  const { kind, result } = payment
  const query = new URLSearchParams({ payOrderTypeEnum: String(kind), OrderID: id, ...result })
  return context.text(`/#/shopPage/order/alipayweb?${query}`)
})

const colors: Record<string, string> = { alipay: BLUE, wallet: '#ff9f1a' }

/** The icon of a payment method, white on its colour. */
paymentRoutes.get('/pay/icon/:name', context => {
  const name = context.req.param('name').replace('-web', '')
  if (!methods.some(({ PayMethodId }) => PayMethodId === name)) return context.notFound()
  context.header('content-type', 'image/svg+xml')
  context.header('cache-control', 'public, max-age=31536000, immutable')
  return context.body(drawIcon(`${name}-fill`, '#fff', colors[name] ?? '#07c160'))
})
