import { yuan } from '../../src/shell/money.ts'
import { secret, type Account } from './accounts.ts'
import { Refusal, refuse, type Call, type SignedInCall } from './call.ts'
import { checkPayPassword, move } from './wallet.ts'

/** What one payment pays for. */
export interface Plan {
  /** In cents. */
  amount: number
  title: string
  /** Does what the money buys, and tells more for the answer. It refuses what can no longer be bought. */
  settle: () => object | void
}

interface Payment extends Plan {
  PayOrderID: string
  account: Account
  state: 'open' | 'paid' | 'refunded'
  result: object
  /** How often the app has asked; a real payment is rarely confirmed at the first question. */
  asked: number
}

const payments = new Map<string, Payment>()

const WECHAT = 1
const ALIPAY = 2
const BALANCE = 4

/**
 * Creates a payment by the method that the call names. The balance pays at once; the sheets of WeChat and
 * Alipay pay later, by `settlePayment`.
 */
export function createPayment(call: SignedInCall, plan: Plan) {
  const payment: Payment = { ...plan, PayOrderID: secret(), account: call.user, state: 'open', result: {}, asked: 0 }
  payments.set(payment.PayOrderID, payment)
  const method = call.number('payType')
  if (plan.amount > 0 && method === BALANCE) {
    checkPayPassword(call.user, call.text('userPayPwd'))
    move(call.user, -plan.amount, plan.title, payment.PayOrderID)
  }
  if (plan.amount === 0 || method === BALANCE) settlePayment(payment.PayOrderID)
  else if (method !== WECHAT && method !== ALIPAY) refuse('请选择支付方式')
  if (payment.state === 'refunded') refuse('订单状态已变更，款项已退回余额')
  const { PayOrderID } = payment
  return {
    PayOrderID,
    WxPayParam: {
      prepayid: PayOrderID,
      partnerid: 'local',
      noncestr: secret(),
      package: 'Sign=WXPay',
      timestamp: '',
      sign: '',
    },
    OrderString: `out_trade_no=${PayOrderID}&total_amount=${yuan(plan.amount)}`,
    MinPayWeChatAppId: 'gh_local',
    MinPayWeChatPayUrl: `pages/pay?id=${PayOrderID}`,
    ServerUrl: '/pay/alipay',
    SendMsg: PayOrderID,
    ...payment.result,
  }
}

/** The money has arrived. What can no longer be bought with it goes back to the balance. */
export function settlePayment(id: string) {
  const payment = payments.get(id)
  if (!payment) refuse('支付单不存在')
  if (payment.state !== 'open') return payment
  payment.state = 'paid'
  try {
    payment.result = payment.settle() ?? {}
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
    payment.state = 'refunded'
    if (payment.amount) move(payment.account, payment.amount, `${payment.title}退款`, id)
  }
  return payment
}

export function paymentStatus(call: Call) {
  const payment = payments.get(call.text('payOrderID')) ?? refuse('支付单不存在')
  if (payment.account !== call.user) refuse('支付单不存在')
  if (payment.state === 'refunded') refuse('订单状态已变更，款项已退回余额')
  const isPaid = payment.state === 'paid' && payment.asked++ > 0
  return { PayStatus: isPaid ? 2 : 1, PayOrderID: payment.PayOrderID, ...(isPaid ? payment.result : {}) }
}

export const openPayment = (id: string) => {
  const payment = payments.get(id)
  return payment?.state === 'open' ? payment : undefined
}

/**
 * What `pay/InitiatePayment` can pay for, by its `businessType`: each feature adds how it finds the order
 * that the call names.
 */
export const businesses = new Map<number, (call: SignedInCall) => Plan>()
