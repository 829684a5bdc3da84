import { listOf } from '@/shell/api/answer'
import type { Page } from '@/shell/page/page'
import { ordersFor, rentals } from '@/shell/session/rentals'
import { askAsRider, theRider } from '@/shell/session/rider'
import { useTrips } from '@/shell/store/riderSession'
import { $http, refusal } from '@/shell/api/tripRequest'
import { devicePage, isRunning, isWaiting, readOrder, type RentalOrder } from './order'

/**
 * The rider's orders, the newest first, as far as they are for these pages. `filter` may hold `pageNum`, `pageSize`,
 * `shop`, `state` and `type`.
 */
export async function askForOrders(filter: Record<string, unknown>, lost?: string, rental = rentals.newer) {
  const { id: uid } = await theRider()
  const { ok, msg, data } = await $http(rental.calls.orders, { uid, ...filter }, { json: true, lost })
  const records = listOf<RentalOrder>(data?.records).map(readOrder)
  return { ok, msg, orders: ordersFor(rental, records), isLast: records.length < Number(filter.pageSize) }
}

interface OrderPage {
  pageNum: number
  pageSize: number
}
/**
 * A page of the rider's orders of e-bikes, or of batteries. A server that pays no heed to the kind lists both: then it is
 * asked on until there are some.
 */
export async function askForKind(type: number, { pageNum, pageSize }: OrderPage, rental = rentals.newer) {
  const { orders: all, ...answer } = await askForOrders({ pageNum, pageSize, type }, undefined, rental)
  const orders = all.filter(({ dtype }) => dtype === type)
  if (!answer.ok || orders.length || answer.isLast) return { ...answer, orders }
  return askForKind(type, { pageNum: pageNum + 1, pageSize }, rental)
}

/** The order whose device the rider has, if he has one. */
export async function askForRented(lost?: string) {
  const { ok, msg, data } = await askAsRider<RentalOrder | null>('/MealOrderController/equipment', lost)
  return { ok, msg, order: data?.id ? readOrder(data) : undefined }
}

/** What keeps a rider from renting: a group that he rents for, a device that he has, or one that he waits for. */
function obstacle(orders: RentalOrder[], isInGroup: boolean | null, groupAlone: boolean) {
  if (isInGroup && (groupAlone || orders.length)) return 'group'
  return orders.find(isRunning) ?? orders.find(isWaiting)
}

interface Check {
  /** The orders that count. */
  filter: Record<string, unknown>
  /** Whoever rents for a group rents nothing else, even without an order. */
  groupAlone?: boolean
}

/** Whether the rider may rent something. Otherwise he is told what stands in the way, and led there or back. */
export async function mayRent(
  { alertDialog, confirmDialog, redirectTo, navigateBack }: Page,
  { filter, groupAlone = false }: Check,
) {
  const { ok, msg, orders } = await askForOrders(filter)
  if (!ok) throw refusal(msg)
  const found = obstacle(orders, useTrips().groupState, groupAlone)
  if (!found) return true
  const ask = (title: string, content: string, confirmText: string) =>
    confirmDialog({ title, content, confirmText, cancelText: '返回' })
  if (found === 'group') {
    await alertDialog('当前已有团租订单，无法使用该功能', '温馨提示')
    await navigateBack()
  } else if (isRunning(found)) {
    if (await ask('', '当前有正在租赁的设备，是否去查看', '去查看')) await redirectTo(devicePage(found))
    else await navigateBack()
  } else if (await ask('温馨提示', '您已有待绑电池车辆记录', '查看订单'))
    await redirectTo('trip/pages/travelOrder/travelOrder', { current: found.dtype })
  else await navigateBack()
  return false
}
