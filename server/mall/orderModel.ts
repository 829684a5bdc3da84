import {
  CANCELLED,
  COMPLETED,
  PAID,
  PAYABLE,
  RECEIVED,
  REFUND_AGREED,
  REFUND_ASKED,
  REFUND_REFUSED,
  REFUNDED,
  SENT,
  UNPAID,
} from '../../src/mall/orders/states.ts'
import { yuan } from '../../src/shell/text/money.ts'
import type { Account } from '../core/accounts.ts'
import { refuse } from '../core/call.ts'
import { later, now, orderCode, takes } from '../core/clock.ts'
import { didTask } from '../core/tasks.ts'
import { move } from '../core/wallet.ts'

/** One product line. Prices are in yuan, as the app shows them. */
interface OrderLine {
  ProductId: string
  ProductSpecsId: string
  ProductName: string
  ProductSpecs: string
  ImagePath: string
  Quantity: number
  Price: number
  PreSaleTime?: string
}

interface OrderAddress {
  Receiver: string
  MobilePhone: string
  Province: string
  City: string
  Area: string
  Address: string
}

/** The data for a new order. Sums are in cents. */
interface NewOrder {
  account: Account
  /** "Admin" for a gift of the platform. */
  ShopId: string
  /** 1 a mall shop, 2 a shop nearby, 0 the platform. */
  ShopType: 0 | 1 | 2
  ShopName: string
  ShopPortraitImageUrl: string
  lines: OrderLine[]
  total: number
  freight: number
  /** What is to be paid. */
  toPay: number
  discount: number
  activityDiscount?: number
  carbonDiscount?: number
  /** What the buyer's membership took off, which is part of the discount. */
  memberDiscount?: number
  isExchange?: boolean
  OrderRemarks?: string
  /** The phone number for a set meal of a shop nearby. */
  phone?: string
  address?: OrderAddress
  /** Returns stock, coupon and points after a cancellation. */
  giveBack: () => void
}

export interface Order extends NewOrder {
  OrdersId: string
  OrderCode: string
  ProcessStatus: number
  OrderStatus: number
  /** Null while nobody has cancelled it; 0 the buyer, 1 the shop, 2 the platform. */
  CancelOrderRole: null | 0 | 1 | 2
  CancelReason: string
  /** Why the shop has refused a refund. */
  DenialReason: string
  /** 1 WeChat, 2 Alipay, 4 balance, 5 gift coupon. */
  PaymentMethod: number
  created: number
  paid: number
  sent: number
  /** The real length of one simulated second of its delivery, in ms. */
  second: number
  received: number
  isHidden: boolean
}

const MINUTE = 60000
/** Shops pack, refund and take codes within a minute, so that every state of an order can be tried quickly. */
export const PACKING = MINUTE / 2
const REFUNDING = MINUTE / 4
const USING = MINUTE

const orders: Order[] = []

/** Shops whose owners are users of the app. They handle their orders themselves. */
export const attendedShops = new Set<string>()

export function addOrder(order: NewOrder): Order {
  const created = now()
  const added: Order = {
    ...order,
    OrdersId: `o${orders.length + 1}`,
    OrderCode: orderCode(created),
    ProcessStatus: UNPAID,
    OrderStatus: UNPAID,
    CancelOrderRole: null,
    CancelReason: '',
    DenialReason: '',
    PaymentMethod: 0,
    created,
    paid: 0,
    sent: 0,
    second: 0,
    received: 0,
    isHidden: false,
  }
  orders.unshift(added)
  next(added, PAYABLE, () => close(added, '超时未支付', 2))
  return added
}

/** Runs a step after a delay if the order is still in the same state. */
function next(order: Order, ms: number, step: () => void) {
  const { ProcessStatus } = order
  later(ms, () => order.ProcessStatus === ProcessStatus && step())
}

/** A cancelled order keeps `CANCELLED` as its `OrderStatus`, whatever the state of its refund. */
const enter = (order: Order, ProcessStatus: number, changes: Partial<Order> = {}) =>
  Object.assign(order, {
    ProcessStatus,
    OrderStatus: ProcessStatus < REFUND_ASKED ? ProcessStatus : CANCELLED,
    ...changes,
  })

function close(order: Order, CancelReason: string, CancelOrderRole: Order['CancelOrderRole']) {
  enter(order, CANCELLED, { CancelReason, CancelOrderRole })
  order.giveBack()
}

export const ordersOf = (account: Account) => orders.filter(order => order.account === account && !order.isHidden)

export const findOrder = (account: Account, id: string) =>
  ordersOf(account).find(order => order.OrdersId === id) ?? refuse('订单不存在')

/** All orders of a shop. */
export const ordersOfShop = (shopId: string) => orders.filter(order => order.ShopId === shopId)

/** Pieces of one product that a user has bought or is about to pay for. */
export const boughtBy = (account: Account, productId: string) =>
  orders
    .filter(order => order.account === account && order.OrderStatus !== CANCELLED)
    .flatMap(order => order.lines)
    .filter(line => line.ProductId === productId)
    .reduce((sum, line) => sum + line.Quantity, 0)

/** What the membership has saved a user so far, in cents. */
export const savedByMembership = (account: Account) =>
  orders
    .filter(order => order.account === account && order.paid && order.OrderStatus !== CANCELLED)
    .reduce((sum, order) => sum + (order.memberDiscount ?? 0), 0)

export function markPaid(order: Order, PaymentMethod: number) {
  if (order.ProcessStatus !== UNPAID) refuse('订单状态已变更，无法支付')
  enter(order, PAID, { PaymentMethod, paid: now() })
  if (order.ShopType !== 2 && !attendedShops.has(order.ShopId)) next(order, PACKING, () => send(order))
}

/** The shop has packed the goods, and the carrier has them. */
export function send(order: Order) {
  if (order.ShopType === 2 || order.ProcessStatus !== PAID) refuse('订单状态已变更，无法发货')
  enter(order, SENT, { sent: now(), second: takes(1000) })
}

/**
 * Cancels an unpaid order at once and refunds a paid one to the balance, unless it was sent. A refund needs the shop's
 * consent, except when the shop cancels.
 */
export function cancelOrder(order: Order, CancelReason: string, CancelOrderRole: Order['CancelOrderRole'] = 0) {
  if (order.ProcessStatus === UNPAID) return close(order, CancelReason, CancelOrderRole)
  if (order.ProcessStatus !== PAID) refuse('订单状态已变更，无法取消')
  const agree = () => {
    enter(order, REFUND_AGREED)
    next(order, REFUNDING, () => refund(order))
  }
  enter(order, REFUND_ASKED, { CancelReason, CancelOrderRole })
  if (CancelOrderRole === 1) agree()
  else next(order, REFUNDING, agree)
}

/** The shop refuses a refund that was asked for. */
export function denyRefund(order: Order, DenialReason: string) {
  if (order.ProcessStatus !== REFUND_ASKED) refuse('订单状态已变更，无法拒绝退款')
  enter(order, REFUND_REFUSED, { DenialReason })
}

function refund(order: Order) {
  enter(order, REFUNDED)
  order.giveBack()
  if (order.toPay) move(order.account, order.toPay, '订单退款', order.OrderCode)
}

/** The buyer has received the goods. A gift of the platform is completed without a review. */
function hand(order: Order) {
  enter(order, RECEIVED, { received: now() })
  didTask(order.account, '购买商品', order.OrdersId, Math.floor(yuan(order.toPay)))
  if (order.ShopId === 'Admin') next(order, MINUTE, () => enter(order, COMPLETED))
}

export function confirmReceipt(order: Order) {
  if (order.ProcessStatus !== SENT) refuse('订单状态已变更，无法确认收货')
  hand(order)
}

function checkUsable({ ShopType, ProcessStatus }: Order) {
  if (ShopType !== 2 || ProcessStatus !== PAID) refuse('该订单当前无法使用')
}

/** The buyer shows the code of a package, which the shop takes a little later. */
export function showCode(order: Order) {
  checkUsable(order)
  if (!attendedShops.has(order.ShopId)) next(order, USING, () => writeOff(order))
  return order.OrderCode
}

/** The shop has taken the code. */
export function writeOff(order: Order) {
  checkUsable(order)
  hand(order)
}

export function completeOrder(order: Order) {
  if (order.ProcessStatus !== RECEIVED) refuse('该订单当前无法评价')
  enter(order, COMPLETED)
}

export function hideOrder(order: Order) {
  if (![COMPLETED, CANCELLED, REFUNDED].includes(order.ProcessStatus)) refuse('进行中的订单无法删除')
  order.isHidden = true
}
