import { listOf } from '@/shell/api/answer'
import { granted, once } from '@/shell/api/once'
import type { Page } from '@/shell/api/pagedList'
import { $request } from '@/shell/api/request'
import { ALL, readStoreOrder, type OrderType, type StoreOrder, type StoreOrderDetail } from './order'
import { askForPage } from './storeList'

export const askForOrders = (page: Page, filter: { OrderCode: string; QueryType: OrderType['value'] }) =>
  askForPage<StoreOrder>('Shop/Order/OrderList', page, filter)

/** The row of one order as the list has it now; undefined when there is none. */
export async function findOrder(code: string) {
  const page = granted(await askForOrders({ pageIndex: 1, pageSize: 10 }, { OrderCode: code, QueryType: ALL }))
  return listOf<StoreOrder>(page?.List)
    .map(readStoreOrder)
    .find(({ OrderCode }) => OrderCode === code)
}

export const askForOrder = (OrdersId?: string) =>
  $request<StoreOrderDetail | null>({
    url: 'Shop/Order/OrderDetails',
    method: 'POST',
    data: { OrdersId },
    showLoading: false,
  })

const isCancelled = async (id: string) => !!granted(await askForOrder(id))?.IsCancelOrder

export const cancelOrder = (OrdersId: string) =>
  once(
    { url: 'Shop/Order/OrderCancel', data: { OrdersId, CancelReason: '' }, showLoading: false },
    { changed: () => isCancelled(OrdersId) },
  )

/**
 * Writes a customer's order off by its code. The server refuses a code that it has taken already, so after a lost
 * answer the order itself has to tell: it stands otherwise than before, and nobody has cancelled it.
 */
export const writeOff = (ordersCode: string) =>
  once<StoreOrder>(
    { url: 'ApplyShop/CloseOrder', data: { ordersCode } },
    {
      async added(isNew) {
        const order = await findOrder(ordersCode)
        const isChanged = order && isNew(`${order.OrdersId} ${order.OrderStatusName}`)
        return isChanged && !(await isCancelled(order.OrdersId)) && order
      },
      name: ({ OrderCode, OrderStatusName }) => `${OrderCode} ${OrderStatusName}`,
    },
  )
