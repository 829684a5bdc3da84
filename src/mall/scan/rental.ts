import { listOf } from '@/shell/api/answer'
import { during, notice } from '@/shell/page/dialogs'
import { ordersFor, type Rental } from '@/shell/session/rentals'
import { theRider } from '@/shell/session/rider'
import { useTrips, type RentalShop } from '@/shell/store/riderSession'
import { $http } from '@/shell/api/tripRequest'

/** An order whose device the rider has, and those of e-bikes, as the rental side numbers states and types. */
const IN_USE = 2
const BIKE = 1

/** Looks up a shop and makes it the rider's own. Answers nothing when there is none, which the person was then told. */
export async function bindShop(path: string, data: Record<string, unknown>, method?: 'GET') {
  return during('获取店铺中', async () => {
    const { ok, msg, data: shop } = await $http<RentalShop | null>(path, data, { method })
    if (!ok || !shop) return void notice(msg || '出错啦')
    useTrips().commitShop(shop)
    return String(shop.shopId)
  })
}

/** Whether the rider has an e-bike of a shop, or had one. Nothing when it can't be told. */
export async function bikesAt(shop: string, rental: Rental) {
  return during('加载中', async () => {
    const { id: uid } = await theRider()
    const { ok, msg, data } = await $http(rental.calls.orders, { uid, shop, state: IN_USE, type: BIKE }, { json: true })
    if (!ok) return void notice(msg)
    const orders = ordersFor(rental, listOf<{ id: string; state: number }>(data?.records))
    // the filter may let others through
    return orders.some(({ state }) => Number(state) === IN_USE) ? 'now' : orders.length ? 'before' : 'never'
  })
}
