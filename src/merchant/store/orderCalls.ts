import { listOf } from '@/shell/api/answer'
import { granted, once } from '@/shell/api/once'
import type { Page } from '@/shell/api/pagedList'
import { $request } from '@/shell/api/request'
import type { StoreOrder, StoreOrderDetail } from './order'
import { askForPage } from './storeList'

/** `QueryType` is the number of a kind of orders; 0 are all. */
export const askForOrders = (page: Page, filter: { OrderCode: string; QueryType: number }) =>
  askForPage<StoreOrder>('Shop/Order/OrderList', page, filter)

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
  once(
    { url: 'ApplyShop/CloseOrder', data: { ordersCode } },
    {
      async added(isNew) {
        const page = granted(
          await askForOrders({ pageIndex: 1, pageSize: 10 }, { OrderCode: ordersCode, QueryType: 0 }),
        )
        const order = listOf<StoreOrder>(page?.List).find(({ OrderCode }) => String(OrderCode) === ordersCode)
        return !!order && isNew(`${order.OrdersId} ${order.OrderStatusName}`) && !(await isCancelled(order.OrdersId))
      },
    },
  )
