import type { Paging } from '@/shell/api/pagedList'
import { list, optional, record } from '@/shell/api/record'
import type { Page } from '@/shell/page/page'
import { ordersFor, rentals } from '@/shell/rental/rentals'
import { checkGroup } from '@/shell/rental/rider'
import { theRider } from '@/shell/rental/riderLogin'
import { tripCall } from '@/shell/rental/tripCall'
import { devicePage, FROZEN, isRunning, isWaiting, RentalOrder } from './order'

const Orders = record({ records: optional(list(RentalOrder)) })
/** Undefined when the server sends no list. */
async function askForAll(filter: object, lost?: string, rental = rentals.newer) {
  const { id: uid } = await theRider()
  const answer = await tripCall(rental.calls.orders, { uid, ...filter }, { json: true, lost }).then(Orders)
  return answer?.records
}
/**
 * The rider's orders that a generation of pages may show, the newest first. `filter` may have `pageNum`, `pageSize`,
 * `shop`, `state` and `type`.
 */
export const askForOrders = async (filter: object, lost?: string, rental = rentals.newer) =>
  ordersFor(rental, (await askForAll(filter, lost, rental)) ?? [])

/** Whether an order is finished, or missing among the newest, as a cancelled one is. */
export const isOver = async (orderId: string, rental = rentals.newer) =>
  (await askForAll({ pageNum: 1, pageSize: 10 }, undefined, rental))?.every(
    ({ id, state }) => id !== orderId || state > FROZEN,
  )

/**
 * Loads the rider's orders of e-bikes, or of batteries, page by page. The server may ignore `type`, so others are
 * filtered out here, and pages that are empty then are skipped.
 */
export function ordersOfKind(type: number, rental = rentals.newer) {
  /** The server's page number at which each page here begins. */
  const firsts = [1]
  /** The first order of each of the server's pages. Some servers repeat a page when there is no next one. */
  const heads: string[] = []
  return async ({ pageIndex, pageSize }: Paging) => {
    for (let pageNum = firsts[pageIndex - 1]; ; pageNum++) {
      const all = (await askForAll({ pageNum, pageSize, type }, undefined, rental)) ?? []
      heads[pageNum] = all[0]?.id
      const isRepeated = all.length > 0 && heads[pageNum] === heads[pageNum - 1]
      const List = isRepeated ? [] : ordersFor(rental, all).filter(({ dtype }) => dtype === type)
      const isLast = isRepeated || all.length < pageSize
      if (!List.length && !isLast) continue
      firsts[pageIndex] = pageNum + 1
      // the server sends no total
      return { List, TotalCount: isLast ? 0 : Infinity }
    }
  }
}

/** The order of the device that the rider has, undefined when he has none. */
export async function askForRental(lost?: string) {
  const { id } = await theRider()
  const order = await tripCall('/MealOrderController/equipment', { id }, { lost }).then(RentalOrder)
  return order?.id ? order : undefined
}

/** What prevents a rider from renting: his group, a rented device, or an order that waits for one. */
async function obstacle(orders: RentalOrder[], groupAlone: boolean) {
  if ((groupAlone || orders.length) && (await checkGroup())) return 'group'
  return orders.find(isRunning) ?? orders.find(isWaiting)
}

interface Check {
  /** Which orders to check. */
  filter: Record<string, unknown>
  /** The page is closed to members of a group, also when they have no order. */
  groupAlone?: boolean
}

/** Whether the rider may rent something. If not, he is told why, and offered his device or order. */
export async function mayRent(
  { alertDialog, confirmDialog, redirectTo, navigateBack }: Page,
  { filter, groupAlone = false }: Check,
) {
  const orders = await askForOrders(filter)
  const found = await obstacle(orders, groupAlone)
  if (!found) return true
  const ask = (title: string, content: string, confirmText: string) =>
    confirmDialog({ title, content, confirmText, cancelText: '返回' })
  if (found === 'group') {
    await alertDialog('当前已有团租订单，无法使用该功能', '温馨提示')
    if (groupAlone) await navigateBack()
  } else if (isRunning(found)) {
    const title = groupAlone ? '温馨提示' : ''
    if (await ask(title, '当前有正在租赁的设备，是否去查看', '去查看')) await redirectTo(devicePage(found))
    else await navigateBack()
  } else if (await ask('温馨提示', '您已有待绑电池车辆记录', '查看订单'))
    await redirectTo(rentals.newer.pages.orders, { current: found.dtype })
  else await navigateBack()
  return false
}
