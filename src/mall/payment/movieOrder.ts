import { call, mustHave } from '@/shell/api/call'
import { useAction } from '@/shell/page/action'
import { usePage } from '@/shell/page/page'
import { amountOf, type Bill, MovieOrder } from './bill'

/** Loads a cinema order with its price. Until then it can't be paid. */
export function useMovieOrder(bill: Bill) {
  const load = useAction(async () => {
    if (bill.kind !== 'movie' || bill.price !== undefined) return
    bill.movie = mustHave(await call('Movies/GetPayOrder', { OrderId: bill.orderId }).then(MovieOrder), '订单不存在')
    bill.price = amountOf(bill.movie.PaymentMoney)
  })
  usePage().onShow(load)
  return load
}
