import { call } from '@/shell/api/call'
import { paths } from '@/shell/page/paths'
import { MallOrder } from './order'

/** One order in its current state. */
export const askForOrder = (ordersId?: MallOrder['OrdersId'], showLoading = false) =>
  call('Orders/GetOrdersInfo', { ordersId }, { showLoading }).then(MallOrder)

/** Whether an order exists and `is` holds for its current state. */
export async function isOrder(ordersId: MallOrder['OrdersId'], is: (order: MallOrder) => boolean) {
  const order = await askForOrder(ordersId)
  return !!order && is(order)
}

/** Where a user looks whether an order was placed, before he goes on with it. */
export const ownOrders = { name: '我的订单', path: paths.orders, query: { isLook: 1 } }
