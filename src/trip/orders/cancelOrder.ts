import { notice } from '@/shell/dialogs'
import { once } from '@/shell/once'
import type { Page } from '@/shell/page'
import { useTrips } from '@/shell/store/riderSession'
import { $http, type TripAnswer } from '@/shell/tripRequest'
import { askForOrders } from '../rentalOrders'

const lost = '请检查网络连接'

/** Takes back an order that waits for its device. True once it is gone and the money back. */
export async function cancelOrder({ confirmDialog }: Page, orderId: string) {
  if (!(await confirmDialog({ title: '温馨提示', content: '确认取消订单吗？', confirmText: '确认' }))) return false
  const { ok, msg } = await once(
    `cancel ${orderId}`,
    () => $http('/MealOrderController/DeleteOrder', { orderId }, { lost }),
    // the one that waits is among the newest, and a cancelled one is in no list
    async (): Promise<TripAnswer | undefined> => {
      const { ok, orders } = await askForOrders({ pageNum: 1, pageSize: 10 }, lost)
      return ok && !orders.some(({ id }) => id === orderId) ? { ok, msg: '', data: null } : undefined
    },
  )
  if (ok) useTrips().setOrderDetail('')
  else notice(msg)
  return ok
}
