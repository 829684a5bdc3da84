import { shallowRef } from 'vue'
import { during, notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'
import { newest } from '@/shell/api/newest'
import { tripOnce } from '@/shell/api/once'
import { refusal } from '@/shell/api/tripRequest'
import { rentals } from '@/shell/session/rentals'
import { refreshRider, theRider } from '@/shell/session/rider'
import { useTrips } from '@/shell/store/riderSession'
import { dateTimeOf } from '@/shell/text/text'
import { needed, spendable } from '../figures'
import { askForMeal, type Meal } from '../meals'
import { deleteOrder } from '../orders/cancelOrder'
import { pendingLeft } from '../orders/rentalText'
import { devicePage, isRunning, isWaiting, PLACED, type RentalOrder } from '../order'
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
 * The orders of one kind that wait at the rider's shop, and new ones. One whose time is over is cancelled when the page
 * opens. Those that the rider has seen waiting there he cancels himself: the shop may be about to serve him.
 */
export function usePending(page: Page, dtype: number) {
  /** Nothing until they are known. */
  const pending = shallowRef<PendingOrder[]>()
  /** An order that doesn't tell when it was made counts from when the page found it. */
  const foundAt = (id: string) =>
    pending.value?.find(({ order }) => order.id === id)?.order.creattime ?? dateTimeOf(Date.now())

  const findPending = newest(async (): Promise<PendingOrder[]> => {
    const { shopId: shop } = useTrips().shopInfo
    const { ok, msg, orders } = await legacyOrders({ shop, type: dtype, state: PLACED })
    if (!ok) throw refusal(msg)
    const waiting: RentalOrder[] = []
    for (const found of orders.filter(other => other.dtype === dtype && isWaiting(other))) {
      const order = { ...found, creattime: found.creattime || foundAt(found.id) }
      if (pending.value || pendingLeft(order) || !(await cancelPending(order))) waiting.push(order)
    }
    return Promise.all(
      waiting.map(async order => ({ order, meal: await askForMeal(order.meal).catch(() => undefined) })),
    )
  })
  async function load() {
    const waiting = await findPending()
    if (pending.value?.length && !waiting.length) {
      // the shop may have bound a device meanwhile
      const rented = (await legacyOrders({ type: dtype })).orders.find(isRunning)
      if (rented) return page.redirectTo(devicePage(rented, rental))
    }
    pending.value = waiting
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
