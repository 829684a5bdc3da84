import { granted } from '@/shell/api/once'
import { $request } from '@/shell/api/request'
import { readOrder, type MallOrder, type OrderDetail } from './order'

/** Asks for one order, as it is now. */
export const askForOrder = (ordersId?: string, showLoading = false) =>
  $request<OrderDetail | null>({ url: 'Orders/GetOrdersInfo', method: 'POST', data: { ordersId }, showLoading })

/** Has something become of an order? */
export async function isOrder(ordersId: string, is: (order: MallOrder) => boolean) {
  const order = granted(await askForOrder(ordersId))
  return !!order && is(readOrder(order))
}
