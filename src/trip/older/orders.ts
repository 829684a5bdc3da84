import { shallowRef } from 'vue'
import { during, notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'
import { tripOnce } from '@/shell/api/once'
import { refusal } from '@/shell/api/tripRequest'
import { rentals } from '@/shell/session/rentals'
import { refreshRider, theRider } from '@/shell/session/rider'
import { useTrips } from '@/shell/store/riderSession'
import { needed, spendable } from '../figures'
import { askForMeal, type Meal } from '../meals'
import { deleteOrder } from '../orders/cancelOrder'
import { pendingLeft } from '../orders/rentalText'
import { isRunning, isWaiting, PLACED, type RentalOrder } from '../order'
import { askForOrders } from '../rentalOrders'

const rental = rentals.older

/** The rider's orders of the older pages. `filter` may hold `shop`, `state`, `type` and a page. */
export const legacyOrders = (filter: Record<string, unknown>, lost?: string) => askForOrders(filter, lost, rental)

/** An order that waits for its device, with its package as far as it is known. */
export interface PendingOrder {
  order: RentalOrder
  meal?: Meal
}

/** Cancels an order that has waited long enough. True once it is gone. */
export async function cancelPending(order: RentalOrder) {
  if (pendingLeft(order)) {
    notice('下单二十分钟后才可取消订单')
    return false
  }
  const { ok, msg } = await deleteOrder(order.id, rental)
  notice(ok ? '订单已取消' : msg)
  return ok
}

/**
 * The orders of one kind that wait at the rider's shop, and new ones. Nobody is asked twice about one whose time is over:
 * it is cancelled when the page finds it.
 */
export function usePending(page: Page, dtype: number) {
  /** Nothing until they are known. */
  const pending = shallowRef<PendingOrder[]>()
  const tried = new Set<string>()

  async function load() {
    const { shopId: shop } = useTrips().shopInfo
    const { ok, msg, orders } = await legacyOrders({ shop, type: dtype, state: PLACED })
    if (!ok) throw refusal(msg)
    const waiting: RentalOrder[] = []
    for (const order of orders.filter(other => other.dtype === dtype && isWaiting(other))) {
      const isOver = !pendingLeft(order) && !tried.has(order.id)
      if (isOver) tried.add(order.id)
      if (!isOver || !(await cancelPending(order))) waiting.push(order)
    }
    pending.value = await Promise.all(
      waiting.map(async order => ({ order, meal: await askForMeal(order.meal).catch(() => undefined) })),
    )
  }

  /** Whether the rider's money is enough for a package, as it stands now. */
  const covers = async (meal: Meal) => spendable(await refreshRider()) >= needed(meal)

  /** Orders a package once the rider has agreed. */
  async function order(meal: Meal) {
    if (!(await page.confirmDialog({ title: '温馨提示', content: '确定下单' }))) return
    const { id: uid } = await theRider()
    const fields = { meal: meal.id, mshop: useTrips().shopInfo.shopId, uid, dtype }
    const { ok, msg } = await during('创建订单中', () =>
      tripOnce(rental.calls.order, fields, {
        async added(isNew) {
          const { ok, msg, orders } = await legacyOrders({ pageNum: 1, pageSize: 10 })
          if (!ok) throw refusal(msg)
          // a rider has one device at a time, or waits for it
          return orders.some(other => (isWaiting(other) || isRunning(other)) && isNew(other.id))
        },
      }),
    )
    if (!ok) return notice(msg)
    await load()
  }
  return { pending, load, covers, order }
}
