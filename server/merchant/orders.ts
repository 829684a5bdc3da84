/*
 * Lets store owners list, inspect, track, cancel and write off the orders of their shops. Actions
 * on orders start from `ownOrders`, which takes the shops from the signed-in user and not from the
 * request. The state names made by `stateOf` are more than labels: the list filters, the refusals
 * of `closeOrder` and the admin group compare them. Loading the module also registers that admin
 * group, from which paid orders are sent.
 */
import {
  CANCELLED,
  COMPLETED,
  PAID,
  RECEIVED,
  REFUND_AGREED,
  REFUND_ASKED,
  REFUND_REFUSED,
  REFUNDED,
  SENT,
  UNPAID,
} from '../../src/mall/orders/states.ts'
import { cents, yuan } from '../../src/shell/text/money.ts'
import { addAdminGroup } from '../core/admin.ts'
import { type Controller, paged, refuse, signedIn, type SignedInCall } from '../core/call.ts'
import { stamp } from '../core/clock.ts'
import { attendedShops, cancelOrder, type Order, ordersOfShop, send, writeOff } from '../mall/orderModel.ts'
import { trackParcel } from '../mall/parcel.ts'
import { shopsOf } from './shops.ts'

/**
 * Tells whether the goods go out by parcel at all, not whether the order has reached the state
 * `SENT`.
 */
const isSent = ({ ShopType }: Order) => ShopType !== 2

/** The names of the states. Set meals aren't sent but written off at the shop, and have names of their own. */
const states: Record<number, string> = {
  [UNPAID]: '待付款',
  [PAID]: '待发货',
  [SENT]: '已发货',
  [RECEIVED]: '已收货',
  [COMPLETED]: '已完成',
  [REFUND_ASKED]: '申请退款中',
  [REFUND_AGREED]: '退款中',
  [REFUND_REFUSED]: '已拒绝退款',
  [REFUNDED]: '已退款',
  [CANCELLED]: '已取消',
}
/**
 * A state that isn't listed here falls back to `states`, so an unpaid set meal is 待付款 as well.
 */
const statesAtShop: Record<number, string | undefined> = { [PAID]: '待核销', [RECEIVED]: '已核销' }
const stateOf = (order: Order) =>
  (!isSent(order) && statesAtShop[order.ProcessStatus]) || states[order.ProcessStatus] || ''

/** The filters of the order list by their `Value`, the first without states for all orders. */
const filters: [text: string, states: string[]][] = [
  ['全部订单', []],
  ['待付款', ['待付款']],
  ['待发货', ['待发货']],
  ['待核销', ['待核销']],
  ['已发货', ['已发货']],
  ['已完成', ['已收货', '已核销', '已完成']],
  ['退款/取消', ['申请退款中', '退款中', '已拒绝退款', '已退款', '已取消']],
]

/**
 * Newest first. `flatMap` makes a new array, so sorting leaves the lists of the order model alone.
 * A store that isn't open has no shops and so no orders.
 */
const ownOrders = ({ user }: SignedInCall) =>
  shopsOf(user)
    .flatMap(ordersOfShop)
    .sort((one, other) => other.created - one.created)
/**
 * An order of another store gets the same answer as one that doesn't exist.
 */
const orderIn = (call: SignedInCall) =>
  ownOrders(call).find(({ OrdersId }) => OrdersId === call.text('OrdersId')) ?? refuse('订单不存在')

/**
 * `AmountTotal` includes the freight here, while the field of that name in `orderRecord` leaves it
 * out.
 */
const orderRow = (order: Order) => ({
  OrdersId: order.OrdersId,
  OrderCode: order.OrderCode,
  OrderStatusName: stateOf(order),
  ProductImageList: order.lines.map(({ ImagePath }) => ImagePath),
  AmountTotal: yuan(order.total),
  TotalGoodsNumber: order.lines.reduce((sum, { Quantity }) => sum + Quantity, 0),
})

/** What the buyer has paid for one piece of each line, in cents. The discount is shared out by price. */
function piecesPaid({ lines, total, freight, toPay }: Order) {
  // Freight isn't discounted, so it is taken off both sums. With total 10000, freight 1000 and
  // 8200 to pay, the share is 7200 / 9000 = 0.8, and a piece of 45.00 comes to 3600 cents. `|| 1`
  // avoids dividing by zero when the goods cost nothing. Pieces are rounded one by one, so they
  // needn't add up exactly to the sum paid.
  const share = (toPay - freight) / (total - freight || 1)
  return lines.map(({ Price }) => Math.round(cents(Price) * share))
}

/**
 * Indexed by `CancelOrderRole`: 0 the buyer, 1 the store, 2 the platform.
 */
const roles = ['买家', '商家', '平台']

/**
 * The amounts add up to what the buyer pays: goods 90.00 + freight 10.00 - discount 18.00 = 82.00.
 * An order without an address takes the name from the account, and the phone from the order or
 * else the account.
 */
function orderRecord(order: Order) {
  const { CancelOrderRole, address, account, phone } = order
  const paid = piecesPaid(order)
  return {
    OrdersId: order.OrdersId,
    ProductInfos: order.lines.map(({ ImagePath, ProductName, ProductSpecs, Quantity }, at) => ({
      ProductImageUrl: ImagePath,
      ProductName,
      ProductSpecs,
      ActuallyPaid: yuan(paid[at]),
      Quantity,
    })),
    OrderRemarks: order.OrderRemarks ?? '',
    IsCancelOrder: CancelOrderRole !== null,
    CancelOrderRoleName: CancelOrderRole === null ? '' : roles[CancelOrderRole],
    CancelReason: order.CancelReason,
    Receiver: address?.Receiver ?? account.UserName,
    MobilePhone: address?.MobilePhone ?? phone ?? account.UserPhone,
    // Beijing is a city and a province
    Address: address
      ? [...new Set([address.Province, address.City, address.Area, address.Address])].join('')
      : '到店使用',
    AmountTotal: yuan(order.total - order.freight),
    Freight: yuan(order.freight),
    DiscountedTotal: yuan(order.total - order.toPay),
    PaymentTime: order.paid ? stamp(order.paid) : '',
    AmountSubTotal: order.paid ? yuan(order.toPay) : 0,
    LogisticsInfoAction: isSent(order) && [SENT, RECEIVED, COMPLETED].includes(order.ProcessStatus),
    OrderCancelAction: [UNPAID, PAID].includes(order.ProcessStatus),
  }
}

/**
 * Keyed by the names from `stateOf`, so a renamed state must be renamed here too. States that
 * aren't listed get the refusal for cancelled orders.
 */
const whyNot: Record<string, string | undefined> = {
  待付款: '该订单还未付款',
  已核销: '该订单已核销，请勿重复核销',
  已完成: '该订单已核销，请勿重复核销',
}

/** Writes an order off by the code that the customer shows. */
function closeOrder(call: SignedInCall) {
  const code = call.text('ordersCode')
  const order = ownOrders(call).find(({ OrderCode }) => OrderCode === code) ?? refuse('没有找到该订单，请核对订单号')
  // A paid parcel order would pass the state check below, so this one has to stop it.
  if (isSent(order)) refuse('该订单由快递配送，无需核销')
  if (order.ProcessStatus !== PAID) refuse(whyNot[stateOf(order)] ?? '该订单已取消，无法核销')
  writeOff(order)
}

/** The orders of a store, for its owner. */
export const orders: Controller = {
  'Shop/Order/OrderListInit': signedIn(() => ({ QueryType: filters.map(([Text], Value) => ({ Text, Value })) })),
  'Shop/Order/OrderList': signedIn(call => {
    // `QueryType` is the position in `filters`, as sent out by `OrderListInit`; a number beyond
    // the list is refused.
    const [, wanted] = filters[call.number('QueryType')] ?? refuse('订单类型有误')
    // Both filters let everything through when empty: 全部订单 has no states, and every code includes
    // ''.
    const found = ownOrders(call)
      .filter(order => !wanted.length || wanted.includes(stateOf(order)))
      .filter(({ OrderCode }) => OrderCode.includes(call.text('OrderCode')))
    // Rows are built after paging, just for the orders on the page.
    const { List, TotalCount } = paged(found, call)
    return { Page: { List: List.map(orderRow), TotalCount } }
  }),
  'Shop/Order/OrderDetails': signedIn(call => orderRecord(orderIn(call))),
  'Shop/Order/LogisticsInfo': signedIn(call => ({ Logistics: trackParcel(orderIn(call)) })),
  'Shop/Order/OrderCancel': signedIn(call => cancelOrder(orderIn(call), call.text('CancelReason').slice(0, 50), 1)),
  'ApplyShop/CloseOrder': signedIn(closeOrder),
}

// Comparing the name leaves out paid set meals, which are 待核销; `ProcessStatus` alone would let
// them in.
addAdminGroup('商家待发货的订单', () =>
  [...attendedShops]
    .flatMap(ordersOfShop)
    .filter(order => stateOf(order) === '待发货')
    .map(order => ({
      id: order.OrdersId,
      text: `${order.ShopName} · ${order.OrderCode} · ${order.lines.map(({ ProductName }) => ProductName).join('，')}`,
      acts: { 打包发货: () => send(order) },
    })),
)
