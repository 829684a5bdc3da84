import { listOf } from '@/shell/answer'
import { once } from '@/shell/once'
import { $request } from '@/shell/request'
import type { MallOrder } from '../orders/order'
import { madeSince } from './checkout'

async function newestOrders() {
  const data = { pageIndex: 1, pageSize: 20, orderStatus: 0 }
  const question = { url: 'Orders/GetOrdersList', method: 'POST', data, showLoading: false }
  return listOf<MallOrder>((await $request(question)).Data?.List)
}

/** Orders that are made once, although an answer may get lost: the order list tells what has come. */
export function useOrdering() {
  let known: Promise<MallOrder[]>
  return {
    /** Notes which orders there are, whenever the page is shown on which the next one is made. */
    begin: () => (known = newestOrders()),
    /** `name` tells what is ordered, and `isWanted` which orders could be this one. */
    async order(name: string, url: string, data: object, isWanted: (order: MallOrder) => boolean = () => true) {
      const before = await known.catch(newestOrders)
      return once(
        `order ${name}`,
        () => $request({ url, method: 'POST', data }),
        async () => madeSince(before, (await newestOrders()).filter(isWanted)),
      )
    },
  }
}
