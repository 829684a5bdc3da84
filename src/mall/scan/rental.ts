import { mustHave } from '@/shell/api/call'
import { id, list, number, record } from '@/shell/api/record'
import { during } from '@/shell/page/dialogs'
import { ordersFor, type Rental } from '@/shell/rental/rentals'
import { theRider } from '@/shell/rental/riderLogin'
import { RentalShop, useTrips } from '@/shell/rental/riderSession'
import { tripCall } from '@/shell/rental/tripCall'

/** `state` of an order whose device the rider has, and `type` of an e-bike's order. */
const IN_USE = 2
const BIKE = 1

/** Looks up a shop, makes it the rider's own and returns its id. `loading` is shown meanwhile. */
export const bindShop = (loading: string, path: string, data: Record<string, unknown>, method?: 'GET') =>
  during(loading, async () => {
    const answer = await tripCall(path, data, { method })
    const { shopId } = mustHave(RentalShop(answer), '出错啦')
    useTrips().commitShop(answer)
    return String(shopId)
  })

const Orders = record({ records: list(record({ id, state: number })) })

/** Whether the rider rents an e-bike of a shop now, or has done so before. */
export const bikesAt = (shop: string, rental: Rental) =>
  during('加载中', async () => {
    const { id: uid } = await theRider()
    const filter = { uid, shop, state: IN_USE, type: BIKE }
    const answer = await tripCall(rental.calls.orders, filter, { json: true }).then(Orders)
    const orders = ordersFor(rental, answer?.records ?? [])
    // some servers ignore the filter
    return orders.some(({ state }) => state === IN_USE) ? 'now' : orders.length ? 'before' : 'never'
  })
