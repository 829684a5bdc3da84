import { shallowRef } from 'vue'
import { isInFront } from '@/platform/runtime'
import { newest } from '@/shell/api/newest'
import { tripCallOnce } from '@/shell/api/once'
import { orNotice } from '@/shell/api/refused'
import { during, notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'
import { rentals } from '@/shell/rental/rentals'
import { refreshRider } from '@/shell/rental/rider'
import { theRider } from '@/shell/rental/riderLogin'
import { useTrips } from '@/shell/rental/riderSession'
import { chinaTime } from '@/shell/text/chinaTime'
import { needed, spendable } from '../figures'
import { riderLists } from '../lists'
import { askForMeal, type Meal } from '../meals'
import { devicePage, isRunning, isWaiting, PLACED, type RentalOrder } from '../order'
import { deleteOrder } from '../orders/cancelOrder'
import { MINUTE, pendingLeft } from '../orders/rentalText'
import { askForOrders } from '../rentalOrders'

const rental = rentals.older

/** The rider's older orders. See `askForOrders` for `filter`. */
export const olderOrders = (filter: Record<string, unknown>, lost?: string) => askForOrders(filter, lost, rental)

/** An order that waits for its device, with its package if that could be loaded. */
export interface PendingOrder {
  order: RentalOrder
  meal?: Meal
}

/**
 * Cancels an order after its waiting time. Resolves with false when that didn't work: the shop may have bound a device.
 */
export async function cancelPending(order: RentalOrder) {
  if (pendingLeft(order)) {
    notice('下单二十分钟后才可取消订单')
    return false
  }
  const isGone = await deleteOrder(order.id, rental).then(() => true, orNotice())
  if (isGone) notice('订单已取消')
  return !!isGone
}

/** The rider's orders of one kind that wait for a device at his shop, and how to place a new one. */
export function usePending(page: Page, dtype: number) {
  /** Undefined until they are loaded. */
  const pending = shallowRef<PendingOrder[]>()
  /** For an order without a time: when this page has first loaded it. */
  const foundAt = (id: string) =>
    pending.value?.find(({ order }) => order.id === id)?.order.creattime ?? chinaTime(Date.now() / 1000)

  const findPending = newest(async (): Promise<PendingOrder[]> => {
    const { shopId: shop } = useTrips().shopInfo
    const orders = await olderOrders({ shop, type: dtype, state: PLACED })
    const waiting = orders.filter(other => other.dtype === dtype && isWaiting(other))
    return Promise.all(
      waiting.map(async found => ({
        order: { ...found, creattime: found.creattime || foundAt(found.id) },
        meal: await askForMeal(found.meal).catch(() => undefined),
      })),
    )
  })
  /** An order was shown here, or made. */
  let hasOrdered = false
  async function load() {
    const waiting = await findPending()
    if (hasOrdered && !waiting.length) {
      // the shop may have bound a device by now, and he needs no second one
      const rented = (await olderOrders({ type: dtype })).find(other => other.dtype === dtype && isRunning(other))
      if (rented) return page.redirectTo(devicePage(rented))
    }
    const isFirst = !pending.value
    pending.value = waiting
    hasOrdered ||= waiting.length > 0
    if (isFirst) await offerToCancel(waiting.map(({ order }) => order).filter(order => !pendingLeft(order)))
  }
  /** Only the rider knows whether he still waits at the shop; the phone's clock may be wrong too. */
  async function offerToCancel(late: RentalOrder[]) {
    const answers = { confirmText: '取消订单', cancelText: '继续等待' }
    const content = '店铺二十分钟内没有绑定设备，是否取消订单？'
    if (!late.length || !(await page.confirmDialog({ title: '温馨提示', content, ...answers }))) return
    await Promise.allSettled(late.map(cancelPending))
    await load()
  }
  // polls, since the shop may bind a device at any time
  page.every(MINUTE, () => !!pending.value?.length && page.isOnTop() && isInFront() && page.loadPart(load))

  /** Whether the rider's current balance is enough for a package. */
  const covers = async (meal: Meal) => spendable(await refreshRider()) >= needed(meal)

  /** Orders a package after the rider's confirmation. */
  async function order(meal: Meal) {
    if (!(await page.confirmDialog({ title: '温馨提示', content: '确定下单' }))) return
    const { id: uid } = await theRider()
    const fields = { meal: meal.id, mshop: meal.shop, uid, dtype }
    const list = riderLists(rental).orders(dtype)
    // after a lost response the order shows here too
    await during('创建订单中', () => tripCallOnce('/CreatMealOrder', fields, { list }))
      .then(() => (hasOrdered = true))
      .finally(load)
  }
  return { pending, load, covers, order }
}
