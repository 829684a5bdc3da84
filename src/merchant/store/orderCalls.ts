import { quietCall } from '@/shell/api/call'
import { callOnce } from '@/shell/api/once'
import type { Paging } from '@/shell/api/pagedList'
import { ALL, type OrderType, StoreOrder, StoreOrderDetail } from './order'
import { askForPage } from './storeList'

export const askForOrders = (page: Paging, filter: { OrderCode: string; QueryType: OrderType['value'] }) =>
  askForPage(StoreOrder, 'Shop/Order/OrderList', page, filter)

/** The current list row of one order; undefined when there is none. */
async function findOrder(code: string) {
  const { List } = await askForOrders({ pageIndex: 1, pageSize: 10 }, { OrderCode: code, QueryType: ALL })
  return List.find(({ OrderCode }) => OrderCode === code)
}

export const askForOrder = (OrdersId: unknown) =>
  quietCall('Shop/Order/OrderDetails', { OrdersId }).then(StoreOrderDetail)

const isCancelled = async (id: StoreOrder['OrdersId']) => !!(await askForOrder(id))?.IsCancelOrder

export const cancelOrder = (OrdersId: StoreOrder['OrdersId']) =>
  callOnce(
    'Shop/Order/OrderCancel',
    { OrdersId, CancelReason: '' },
    { showLoading: false, changed: () => isCancelled(OrdersId) },
  )

export const isWrittenOff = async (code: string) => (await findOrder(code))?.OrderStatusName === '已核销'

/**
 * Writes an order off by the code that the customer shows. The server accepts a code once: who shows it again at a later
 * `visit` of the page doesn't hear of the first success.
 */
export const writeOff = (ordersCode: string, visit: number) =>
  callOnce(
    'ApplyShop/CloseOrder',
    { ordersCode },
    { of: `${ordersCode} ${visit}`, changed: () => isWrittenOff(ordersCode) },
  )
