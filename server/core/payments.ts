import { BALANCE, isByApp } from '../../src/mall/payment/methods.ts'
import { PaymentKind } from '../../src/mall/payment/paymentKind.ts'
import { cents, yuan } from '../../src/shell/text/money.ts'
import { type Account, secret } from './accounts.ts'
import { type Call, Refusal, refuse, type SignedInCall } from './call.ts'
import { now } from './clock.ts'
import { checkPayPassword } from './payPassword.ts'
import { move } from './wallet.ts'

/** What one payment pays for. */
interface Plan {
  /** In cents. */
  amount: number
  title: string
  /**
   * Does what the money buys, and tells more for the answer. It refuses what can no longer be bought. The id
   * is that of the payment.
   */
  settle: (id: string) => object | void
}

interface Payment extends Plan {
  PayOrderID: string
  kind: number
  account: Account
  state: 'open' | 'paid' | 'refunded'
  /** What the app is told once it is paid, or why it was refunded. */
  result: object
  refusal: string
  /** How often the app has asked; a real payment is rarely confirmed at the first question. */
  asked: number
}

const payments = new Map<string, Payment>()

/** Each kind of payment is created with a field of its own, or for a `businessType`. */
const kinds = {
  rechargeableCardID: PaymentKind.STORED_VALUE_CARD,
  membershipCardID: PaymentKind.MEMBER_CARD,
  partnerTaskID: PaymentKind.PARTNER_LEVEL,
  ordersId: PaymentKind.ORDER,
  charmvalueGiftId: PaymentKind.GIFT,
}
const kindsByBusiness: Record<number, number> = {
  1: PaymentKind.PHONE_TOP_UP,
  2: PaymentKind.FUEL_TOP_UP,
  3: PaymentKind.WATER,
  4: PaymentKind.ELECTRICITY,
  5: PaymentKind.GAS,
  7: PaymentKind.FLIGHT,
  9: PaymentKind.RIDE,
}
const kindOf = (call: Call) =>
  kindsByBusiness[call.number('businessType')] ?? Object.entries(kinds).find(([field]) => call.has(field))?.[1] ?? 0

function addPayment(account: Account, plan: Plan, kind = 0, PayOrderID = secret()) {
  const payment: Payment = {
    ...plan,
    PayOrderID,
    kind,
    account,
    state: 'open',
    result: {},
    refusal: '',
    asked: 0,
  }
  payments.set(PayOrderID, payment)
  return payment
}

/** What the sheet of WeChat takes; it reports the payment by `prepayid`. */
const wechatSheet = (prepayid: string) => ({
  appid: 'wx_local',
  noncestr: secret(),
  package: 'Sign=WXPay',
  partnerid: 'local',
  prepayid,
  timestamp: String(Math.floor(now() / 1000)),
  sign: secret(),
})

/** A payment that the sheet of WeChat collects for a part of the app with money of its own. */
export function preparePayment(account: Account, plan: Plan) {
  const { PayOrderID } = addPayment(account, plan)
  return wechatSheet(PayOrderID)
}

/**
 * Creates a payment by the method that the call names. The balance pays at once; the sheets of WeChat and
 * Alipay pay later, by `settlePayment`.
 */
export function createPayment(call: SignedInCall, plan: Plan) {
  const { amount, title } = plan
  const method = call.number('payType')
  if (amount && !(method in isByApp)) refuse('请选择支付方式')
  // refuses a sum that differs from the one on the user's screen
  if (call.has('amount') && cents(call.text('amount')) !== amount) refuse('订单金额已变更，请返回后重新支付')
  const PayOrderID = secret()
  const isNow = !amount || method === BALANCE
  if (amount && isNow) {
    checkPayPassword(call.user, call.text('userPayPwd'))
    move(call.user, -amount, title, PayOrderID)
  }
  const payment = addPayment(call.user, plan, kindOf(call), PayOrderID)
  if (isNow) settlePayment(payment)
  if (payment.refusal) refuse(payment.refusal)
  return {
    PayOrderID,
    WxPayParam: wechatSheet(PayOrderID),
    OrderString: `out_trade_no=${PayOrderID}&total_amount=${yuan(amount)}`,
    MinPayWeChatAppId: 'gh_local',
    MinPayWeChatPayUrl: `pages/pay?out_trade_no=${PayOrderID}`,
    ServerUrl: `${call.origin}/pay/alipay`,
    SendMsg: PayOrderID,
    ...payment.result,
  }
}

/** The money has arrived. What can no longer be bought with it goes back to the balance. */
export function settlePayment(payment: Payment) {
  if (payment.state !== 'open') return
  try {
    payment.result = payment.settle(payment.PayOrderID) ?? {}
    payment.state = 'paid'
  } catch (error) {
    payment.state = 'refunded'
    const { amount, account, title, PayOrderID } = payment
    if (amount) move(account, amount, `${title}退款`, PayOrderID)
    const reason = error instanceof Refusal ? error.message : '支付处理失败'
    payment.refusal = amount ? `${reason}，款项已退回余额` : reason
    if (!(error instanceof Refusal)) console.error(error)
  }
}

export function paymentStatus(call: Call) {
  const payment = payments.get(call.text('payOrderID'))
  if (!payment || payment.account !== call.user) refuse('支付单不存在')
  if (payment.refusal) refuse(payment.refusal)
  const isPaid = payment.state === 'paid' && payment.asked++ > 0
  return { PayStatus: isPaid ? 2 : 1, PayOrderID: payment.PayOrderID, ...(isPaid ? payment.result : {}) }
}

export const findPayment = (id: string) => payments.get(id)

/**
 * What `pay/InitiatePayment` can pay for, by its `businessType`: each feature adds how it finds the order
 * that the call names.
 */
export const businesses = new Map<number, (call: SignedInCall) => Plan>()
