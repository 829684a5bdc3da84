import { useAction } from '@/shell/page/action'
import { notice } from '@/shell/page/dialogs'
import { usePage } from '@/shell/page/page'
import { $request } from '@/shell/api/request'
import { amountOf, type Bill, type MovieOrder } from './bill'

/** Asks what a cinema order is and costs. Until that is known it can't be paid. */
export function useMovieOrder(bill: Bill) {
  const load = useAction(async () => {
    if (bill.kind !== 'movie' || bill.price !== undefined) return
    const { ErrorCode, Data, Msg } = await $request<MovieOrder | null>({
      url: 'Movies/GetPayOrder',
      method: 'POST',
      data: { OrderId: bill.orderId },
    })
    if (ErrorCode !== 200 || !Data) return notice(Msg)
    bill.movie = Data
    bill.price = amountOf(Data.PaymentMoney)
  })
  usePage().onShow(load)
  return load
}
