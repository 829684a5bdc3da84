import { call } from '@/shell/api/call'
import type { Paging } from '@/shell/api/pagedList'
import { paged } from '@/shell/api/record'
import { MallOrder } from './order'

/** One page of the user's orders, the newest first. `orderStatus` is the id of a tab in `navList`. */
export const askForOrders = (page: Paging, orderStatus: number) =>
  call('Orders/GetOrdersList', { ...page, orderStatus }, { showLoading: false }).then(paged(MallOrder))

/** One order in its current state. */
export const askForOrder = (ordersId?: MallOrder['OrdersId'], showLoading = false) =>
  call('Orders/GetOrdersInfo', { ordersId }, { showLoading }).then(MallOrder)

/** Whether an order exists and `is` holds for its current state. */
export async function isOrder(ordersId: MallOrder['OrdersId'], is: (order: MallOrder) => boolean) {
  const order = await askForOrder(ordersId)
  return !!order && is(order)
}
