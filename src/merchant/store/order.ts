import { ref } from 'vue'
import { complete, listOf } from '@/shell/api/answer'

/** An order of the store in its list. Money is in yuan. */
export interface StoreOrder {
  OrdersId: string
  OrderCode: string
  /** How it stands, in the server's words. */
  OrderStatusName: string
  ProductImageList: string[]
  AmountTotal: number
  TotalGoodsNumber: number
}

export const readStoreOrder = (order: StoreOrder) =>
  complete(order, {
    texts: ['OrderCode', 'OrderStatusName'],
    numbers: ['AmountTotal', 'TotalGoodsNumber'],
    lists: ['ProductImageList'],
  })

/** A kind of orders. Servers know it by a number, or by its name alone. */
export interface OrderType {
  text: string
  value: number | string
}
/** What the list asks for until one is chosen. */
export const ALL = 0

export const readTypes = (types: unknown) =>
  listOf(types).map((type): OrderType =>
    typeof type === 'object'
      ? { text: String(type.Text ?? ''), value: type.Value ?? type.Text }
      : { text: String(type), value: type },
  )

const movers = {
  act: ['待发货'],
  wait: ['待付款', '待核销', '已发货', '申请退款中', '退款中'],
  done: ['已收货', '已核销', '已完成'],
}
/** Who moves next, as far as the words of a state are known. */
export const kindOf = (state: string) =>
  (Object.keys(movers) as (keyof typeof movers)[]).find(kind => movers[kind].includes(state)) ?? 'closed'

/** One order with everything that its page shows. */
export interface StoreOrderDetail {
  OrdersId: string
  ProductInfos: {
    ProductImageUrl: string
    ProductName: string
    ProductSpecs: string
    ActuallyPaid: number
    Quantity: number
  }[]
  OrderRemarks: string
  IsCancelOrder: boolean
  CancelOrderRoleName: string
  CancelReason: string
  Receiver: string
  MobilePhone: string
  Address: string
  /** The goods alone. */
  AmountTotal: number
  Freight: number
  DiscountedTotal: number
  PaymentTime: string
  /** What was paid. */
  AmountSubTotal: number
  LogisticsInfoAction: boolean
  OrderCancelAction: boolean
}

export const readDetail = (order: StoreOrderDetail) =>
  complete(order, {
    texts: ['OrderRemarks', 'CancelOrderRoleName', 'CancelReason', 'Receiver', 'MobilePhone', 'Address', 'PaymentTime'],
    lists: ['ProductInfos'],
  })

/** Who has cancelled an order, and why; '' where nobody says who. */
export const cancellation = ({
  CancelOrderRoleName: who,
  CancelReason: why,
}: Pick<StoreOrderDetail, 'CancelOrderRoleName' | 'CancelReason'>) => (who ? `${who}:${why || '无'}` : '')

/** Counts what was done to orders here, also when its answer comes late. */
export const changes = ref(0)
