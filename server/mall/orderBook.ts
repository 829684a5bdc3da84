import { randomInt } from 'node:crypto'
import type { Account } from '../core/accounts.ts'
import { refuse } from '../core/call.ts'
import { move, stamp } from '../core/wallet.ts'

/** One product line. Prices are in yuan, as the app shows them. */
export interface OrderLine {
  ProductId: string
  ProductSpecsId: string
  ProductName: string
  ProductSpecs: string
  ImagePath: string
  Quantity: number
  Price: number
  PreSaleTime?: string
}

export interface OrderAddress {
  Receiver: string
  MobilePhone: string
  Province: string
  City: string
  Area: string
  Address: string
}

/** What the maker of an order decides. Sums are in cents. */
export interface NewOrder {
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
  isExchange?: boolean
  OrderRemarks?: string
  address?: OrderAddress
  /** Puts back what the order took: stock, coupon, points. */
  giveBack: () => void
}

export interface Order extends NewOrder {
  OrdersId: string
  OrderCode: string
  /**
   * 10 unpaid, 20 paid, 30 sent, 40 received, 50 completed, 400 refund asked for, 410 agreed, 420 refused,
   * 500 cancelled, 510 refunded.
   */
  ProcessStatus: number
  OrderStatus: number
  /** Null while nobody has cancelled it; 0 the buyer, 1 the shop, 2 the platform. */
  CancelOrderRole: null | 0 | 1 | 2
  CancelReason: string
  /** 1 WeChat, 2 Alipay, 4 balance, 5 gift coupon. */
  PaymentMethod: number
  created: number
  paid: number
  sent: number
  received: number
  /** When its refund was asked for. */
  cancelled: number
  isHidden: boolean
}

const MINUTE = 60000
/** An unpaid order lives this long. */
export const PAYABLE = 30 * MINUTE
/** A shop here packs and refunds within a minute, so that the whole life of an order can be seen in one sitting. */
export const PACKING = MINUTE / 2
const REFUNDING = MINUTE / 2

const orders: Order[] = []

export function addOrder(order: NewOrder): Order {
  const now = Date.now()
  const added: Order = {
    ...order,
    OrdersId: `o${orders.length + 1}`,
    OrderCode: `${stamp(now).replace(/\D/g, '')}${randomInt(1000, 10000)}`,
    ProcessStatus: 10,
    OrderStatus: 10,
    CancelOrderRole: null,
    CancelReason: '',
    PaymentMethod: 0,
    ...{ created: now, paid: 0, sent: 0, received: 0, cancelled: 0 },
    isHidden: false,
  }
  orders.unshift(added)
  return added
}

/** What time has done to an order since somebody last looked. */
function advance(order: Order) {
  const now = Date.now()
  const { ProcessStatus: state } = order
  if (state === 10 && now > order.created + PAYABLE) close(order, '超时未支付', 2)
  if (state === 20 && order.ShopType !== 2 && now > order.paid + PACKING)
    Object.assign(order, { ProcessStatus: 30, OrderStatus: 30, sent: order.paid + PACKING })
  if (state === 400 && now > order.cancelled + REFUNDING) {
    order.ProcessStatus = 510
    order.giveBack()
    if (order.toPay) move(order.account, order.toPay, '订单退款', order.OrderCode)
  }
  return order
}

function close(order: Order, CancelReason: string, CancelOrderRole: Order['CancelOrderRole']) {
  Object.assign(order, { ProcessStatus: 500, OrderStatus: 500, CancelReason, CancelOrderRole, cancelled: Date.now() })
  order.giveBack()
}

export const ordersOf = (account: Account) =>
  orders.filter(order => order.account === account && !order.isHidden).map(advance)

export const findOrder = (account: Account, id: string) =>
  ordersOf(account).find(order => order.OrdersId === id) ?? refuse('订单不存在')

/** Every order of a shop, for the shop's own pages and for goods that limit what one user may buy. */
export const ordersOfShop = (shopId: string) => orders.filter(order => order.ShopId === shopId).map(advance)

/** Pieces of one product that a user has bought or is about to pay for. */
export const boughtBy = (account: Account, productId: string) =>
  orders
    .filter(order => order.account === account && advance(order).OrderStatus !== 500)
    .flatMap(order => order.lines)
    .filter(line => line.ProductId === productId)
    .reduce((sum, line) => sum + line.Quantity, 0)

export function markPaid(order: Order, PaymentMethod: number) {
  if (advance(order).ProcessStatus !== 10) refuse('订单状态已变更，无法支付')
  Object.assign(order, { ProcessStatus: 20, OrderStatus: 20, PaymentMethod, paid: Date.now() })
}

/** An unpaid order ends at once; a paid one that wasn't sent yet is refunded to the balance. */
export function cancelOrder(order: Order, reason: string) {
  if (!reason) refuse('请输入取消原因')
  if (order.ProcessStatus === 10) return close(order, reason, 0)
  if (order.ProcessStatus !== 20) refuse('订单已发货，无法取消')
  Object.assign(order, {
    ProcessStatus: 400,
    OrderStatus: 500,
    CancelReason: reason,
    CancelOrderRole: 0,
    cancelled: Date.now(),
  })
}
