import { call } from '@/shell/api/call'
import { MallOrder } from './order'

/** One order in its current state. */
export const askForOrder = (ordersId?: MallOrder['OrdersId'], showLoading = false) =>
  call('Orders/GetOrdersInfo', { ordersId }, { showLoading }).then(MallOrder)

/** Whether an order exists and `is` holds for its current state. */
export async function isOrder(ordersId: MallOrder['OrdersId'], is: (order: MallOrder) => boolean) {
  const order = await askForOrder(ordersId)
  return !!order && is(order)
}
