import { listOf } from '@/shell/api/answer'
import type { Page } from '@/shell/page/page'
import { ordersFor, rentals } from '@/shell/session/rentals'
import { checkGroup, theRider } from '@/shell/session/rider'
import { $http, refusal } from '@/shell/api/tripRequest'
import { BIKE, devicePage, isRunning, isWaiting, readOrder, type RentalOrder } from './order'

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
 * The rider's orders of e-bikes, or of batteries, page by page. The server may list others among them, which are left out:
 * then it is asked on until there are some.
 */
export function ordersOfKind(type: number, rental = rentals.newer) {
  /** Which of the server's pages comes first in each page here. */
  const firsts = [1]
  return async ({ pageNum, pageSize }: OrderPage) => {
    for (let at = firsts[pageNum - 1]; ; at++) {
      const { orders: all, ...answer } = await askForOrders({ pageNum: at, pageSize, type }, undefined, rental)
      const orders = all.filter(({ dtype }) => dtype === type)
      if (answer.ok && !orders.length && !answer.isLast) continue
      firsts[pageNum] = at + 1
      return { ...answer, orders }
    }
  }
}

/** How an order is found that a rider has just made: he has one device at a time, or waits for it. */
export const newRental = (rental = rentals.newer) => ({
  intent: 'device',
  async added(isNew: (id: string) => boolean) {
    const { ok, msg, orders } = await askForOrders({ pageNum: 1, pageSize: 10 }, undefined, rental)
    if (!ok) throw refusal(msg)
    return orders.find(other => (isWaiting(other) || isRunning(other)) && isNew(other.id))
  },
  name: ({ id, dtype, creattime }: RentalOrder) => `${creattime} ${dtype === BIKE ? '租车' : '租电池'}订单${id}`,
})

/** The order whose device the rider has, if he has one. */
export async function askForRented(lost?: string) {
  const { id } = await theRider()
  const { ok, msg, data } = await $http<RentalOrder | null>('/MealOrderController/equipment', { id }, { lost })
  return { ok, msg, order: data?.id ? readOrder(data) : undefined }
}

/** What keeps a rider from renting: a group that he rents for, a device that he has, or one that he waits for. */
async function obstacle(orders: RentalOrder[], groupAlone: boolean) {
  if ((groupAlone || orders.length) && (await checkGroup())) return 'group'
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
  const found = await obstacle(orders, groupAlone)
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
