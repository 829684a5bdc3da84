import { flag, id, list, number, type Read, record, text } from '@/shell/api/record'

/** An order in the list of its store. Money is in yuan. */
export const StoreOrder = record({
  OrdersId: id,
  OrderCode: text,
  OrderStatusName: text,
  ProductImageList: list(text),
  AmountTotal: number,
  TotalGoodsNumber: number,
})
export type StoreOrder = Read<typeof StoreOrder>

/** The filter of the list before one is chosen. */
export const ALL = 0

const isName = (part: unknown): part is string => typeof part === 'string' && /[\u4e00-\u9fff]/.test(part)
const isValue = (part: unknown): part is string | number =>
  typeof part === 'number' || (!!part && typeof part === 'string')
/** A filter of the order list. Servers send a value, which may be empty, with a name, under whatever keys, or the name alone. */
export function OrderType(sent: unknown) {
  const parts = sent && typeof sent === 'object' ? Object.values(sent) : [sent]
  const name = parts.find(isName)
  const value = parts.find(part => part !== name && isValue(part))
  if (name) return { text: name, value: value ?? (parts.length > 1 ? '' : name) }
}
export type OrderType = Read<typeof OrderType>

const statesByKind = {
  act: ['待发货'],
  wait: ['待付款', '待核销', '已发货', '申请退款中', '退款中'],
  done: ['已收货', '已核销', '已完成'],
}
/** Who has to act next, judged by the name of the state. */
export const kindOf = (state: string) =>
  (Object.keys(statesByKind) as (keyof typeof statesByKind)[]).find(kind => statesByKind[kind].includes(state)) ??
  'closed'

/** One order with everything that its page shows. */
export const StoreOrderDetail = record({
  OrdersId: id,
  ProductInfos: list(
    record({ ProductImageUrl: text, ProductName: text, ProductSpecs: text, ActuallyPaid: number, Quantity: number }),
  ),
  OrderRemarks: text,
  IsCancelOrder: flag,
  CancelOrderRoleName: text,
  CancelReason: text,
  Receiver: text,
  MobilePhone: text,
  Address: text,
  /** The goods without freight. */
  AmountTotal: number,
  Freight: number,
  DiscountedTotal: number,
  PaymentTime: text,
  /** What was paid. */
  AmountSubTotal: number,
  LogisticsInfoAction: flag,
  OrderCancelAction: flag,
})
export type StoreOrderDetail = Read<typeof StoreOrderDetail>

/** Who has cancelled an order, and why; '' when the server doesn't say who. */
export const cancellation = ({
  CancelOrderRoleName: who,
  CancelReason: why,
}: Pick<StoreOrderDetail, 'CancelOrderRoleName' | 'CancelReason'>) => (who ? `${who}:${why || '无'}` : '')
