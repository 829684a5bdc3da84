import { flag, id, list, number, optional, type Read, record, text } from '@/shell/api/record'
import type { QueryInput } from '@/shell/page/navigation'
import { paths } from '@/shell/page/paths'
import { personal } from '@/shell/store/personal'
import { chinaMoment } from '@/shell/text/chinaTime'
import { preSaleText } from '../goods/goods'
import { MALL_SHOP, NEARBY_SHOP } from '../goods/goodsRow'
import { ALIPAY, BALANCE, GIFT_COUPON, UNIONPAY, WECHAT } from '../payment/methods'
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
} from './states'

/** A product line. Prices are in yuan, for a gift of the platform in points. */
export const OrderProduct = record({
  ProductId: id,
  ProductName: text,
  ProductSpecs: text,
  Quantity: number,
  Price: number,
  ImagePath: text,
  /** Pre-sale goods are sent by this date. */
  PreSaleTime: text,
})
export type OrderProduct = Read<typeof OrderProduct>

/** An order. The server's list leaves out what only the detail page shows. */
export const MallOrder = record({
  OrdersId: id,
  OrderCode: text,
  /** "Admin" marks a gift of the platform. */
  ShopId: id,
  ShopType: number,
  ShopName: text,
  ShopPortraitImageUrl: text,
  ProcessStatus: number,
  OrderStatus: number,
  /** Undefined while nobody has cancelled it; 1 the shop, 2 the platform. */
  CancelOrderRole: optional(number),
  CancelReason: text,
  DenialReason: text,
  Remarks: text,
  /** The server writes "2026-05-08T09:30:00". */
  CreationTime: sent => text(sent).replace(/T/g, ' '),
  SendGoodsTime: text,
  AmountTotal: number,
  /** What is to be paid, or was. */
  AmountSubTotal: number,
  DiscountedTotal: number,
  CarbonIntegralDeductionRMB: number,
  CommonActivityDiscountAmount: number,
  Freight: number,
  PaymentMethod: number,
  OrderRemarks: text,
  Receiver: text,
  MobilePhone: text,
  Province: text,
  City: text,
  Area: text,
  Address: text,
  RecommenderProductOrder: flag,
  OrderProductResultList: list(OrderProduct),
})
export type MallOrder = Read<typeof MallOrder>

/** Whether the list of orders reloads when it is next shown. Pages that change no order leave it as it is. */
export const isListOutdated = personal(() => true)

export const isPaid = ({ ProcessStatus }: MallOrder) => ProcessStatus >= PAID && ProcessStatus !== CANCELLED
export const isCancelled = ({ OrderStatus }: MallOrder) => OrderStatus === CANCELLED
export const isReceived = ({ ProcessStatus }: MallOrder) => [RECEIVED, COMPLETED].includes(ProcessStatus)
export const isCompleted = ({ ProcessStatus }: MallOrder) => ProcessStatus === COMPLETED
export const isLocal = (order: MallOrder) => order.ShopType === NEARBY_SHOP
export const isGift = (order: MallOrder) => order.ShopId === 'Admin'

/** The tabs of the list. `id` is the server's code; addresses name a tab by its index. */
export const navList = [
  { name: '全部', id: 0 },
  { name: '待付款', id: 1 },
  { name: '待使用', id: 7 },
  { name: '待发货', id: 2 },
  { name: '待收货', id: 3 },
  { name: '待评价', id: 4 },
  { name: '已完成', id: 5 },
]

type Texts = Record<number, string | undefined>
const openStates: Texts = { [UNPAID]: '待付款', [SENT]: '待收货', [RECEIVED]: '待评价', [COMPLETED]: '已完成' }
const refundStates: Texts = {
  [REFUND_ASKED]: '申请退款中',
  [REFUND_AGREED]: '同意退款',
  [REFUND_REFUSED]: '拒绝退款',
  [REFUNDED]: '已退款',
}
const refundLines: Texts = {
  [REFUND_ASKED]: '退款中',
  [REFUND_AGREED]: '同意退款',
  [REFUND_REFUSED]: '商家拒绝退款',
  [REFUNDED]: '退款成功',
}

export function stateText(order: MallOrder) {
  const { ProcessStatus: state, ShopType } = order
  if (state === PAID && isLocal(order)) return '待使用'
  if (state === PAID && (ShopType === MALL_SHOP || isGift(order))) return '待发货'
  return openStates[state] ?? (isCancelled(order) ? '已取消' : (refundStates[state] ?? ''))
}

export const wasCancelled = ({ CancelOrderRole }: MallOrder) => CancelOrderRole !== undefined

/** The state of a cancelled order's refund. */
export const refundLine = (order: MallOrder) => (wasCancelled(order) && refundLines[order.ProcessStatus]) || ''

const movers = {
  act: ['待付款', '待使用', '待收货', '待评价', '拒绝退款', '商家拒绝退款'],
  wait: ['待发货', '申请退款中', '退款中', '同意退款'],
  done: ['已完成', '退款成功'],
}
/** Who moves next in a state of an order or its refund. */
export const kindOf = (text: string) =>
  (Object.keys(movers) as (keyof typeof movers)[]).find(kind => movers[kind].includes(text)) ?? 'closed'

export type OrderAction = '取消订单' | '删除订单' | '评价' | '查看物流' | '付款' | '确认收货' | '去使用'

/** What the buyer can do now, in the order of the buttons. */
export function orderActions(order: MallOrder): OrderAction[] {
  const isIn = (...states: number[]) => states.includes(order.ProcessStatus)
  const isMall = order.ShopType === MALL_SHOP
  const offers: [OrderAction, boolean][] = [
    ['取消订单', isMall && isIn(UNPAID, PAID)],
    ['删除订单', isIn(COMPLETED, CANCELLED, REFUNDED)],
    ['评价', isIn(RECEIVED) && !isGift(order)],
    ['查看物流', isIn(SENT, RECEIVED, COMPLETED) && (isMall || isGift(order))],
    ['付款', isIn(UNPAID)],
    ['确认收货', isIn(SENT)],
    ['去使用', isLocal(order) && isIn(PAID)],
  ]
  return offers.filter(([, isOffered]) => isOffered).map(([action]) => action)
}

/** The state that a cancellation leaves behind: unpaid orders end, paid ones wait for their refund. */
export const cancelled = ({ ProcessStatus }: MallOrder) => ({
  ProcessStatus: ProcessStatus === UNPAID ? CANCELLED : REFUND_ASKED,
  OrderStatus: CANCELLED,
  CancelOrderRole: 0,
})
export const received = { ProcessStatus: RECEIVED, OrderStatus: RECEIVED }

/** What the buyer gets back for a cancellation. */
export const refundable = (order: MallOrder) => (order.ProcessStatus === UNPAID ? 0 : order.AmountSubTotal)

/** How long an order can still be paid, in ms. */
export const timeToPay = ({ CreationTime }: Pick<MallOrder, 'CreationTime'>, now = Date.now()) =>
  chinaMoment(CreationTime) + PAYABLE - now

/** By when pre-sale goods are sent, on a paid order that still waits for them. */
export const sentBy = (order: MallOrder, { PreSaleTime }: OrderProduct) =>
  PreSaleTime && order.ShopType === MALL_SHOP && order.ProcessStatus === PAID ? preSaleText(PreSaleTime) : ''

/** Products of a shop nearby have no choice of spec. */
export const specLine = (order: MallOrder, { ProductSpecs }: OrderProduct) =>
  order.ShopType === MALL_SHOP || isGift(order) ? `规格：${ProductSpecs || '无'}` : ''

type Address = [path: string, query: QueryInput]

export function shopAddress({ ShopId, ShopType }: MallOrder): Address | undefined {
  if (ShopType === NEARBY_SHOP) return [paths.localShop, { shopId: ShopId }]
  if (ShopType === MALL_SHOP) return [paths.store, { storeid: ShopId }]
}

export function productAddress(order: MallOrder, { ProductId, Price }: OrderProduct): Address | undefined {
  if (isLocal(order)) return [paths.setMeal, { productId: order.OrderProductResultList[0]?.ProductId }]
  if (order.ShopType === MALL_SHOP) return [paths.goods, { productId: ProductId }]
  if (isGift(order)) return ['navPage/present/present', { productId: ProductId, charmValue: Price }]
}

const paymentMethods: Texts = {
  [WECHAT]: '微信支付',
  [ALIPAY]: '支付宝支付',
  [UNIONPAY]: '银联支付',
  [BALANCE]: '余额支付',
  [GIFT_COUPON]: '礼品券兑换',
}
export const paymentMethod = (order: MallOrder) => paymentMethods[order.PaymentMethod] ?? ''

export const cancelSentence = (order: MallOrder) =>
  ['', '您的订单已被商家取消', '您的订单已被平台取消'][order.CancelOrderRole ?? 0] ?? ''
