import { toPayment } from '@/mall'
import { listOf } from '@/shell/answer'
import { notice } from '@/shell/dialogs'
import { cents } from '@/shell/money'
import { once } from '@/shell/once'
import { usePage } from '@/shell/page'
import { $request } from '@/shell/request'
import { thisMonth } from '@/shell/text'
import { askForOrder, askForRecords, priceOf, readRecord, type BillRecord, type Service } from './records'

/** What the order is for: an account, and the yuan by which its record can be told from others. */
interface Expected {
  account: string
  price: number
}

/**
 * Makes the order of a bill or a top-up, and hands it to the payment page. When the answer gets lost, the records
 * tell whether the order is there.
 */
export function useOrder(service: Service) {
  const page = usePage()
  async function newestRecords() {
    const { Data } = await askForRecords(service, { pageIndex: 1, pageSize: 20, month: thisMonth() }, false)
    return listOf<BillRecord>(Data?.List).map(readRecord)
  }
  /** The records that were there before the order. */
  let known: Promise<BillRecord[]>
  page.onShow(() => (known = newestRecords()))

  return async (payOrderTypeEnum: number, data: object, { account, price }: Expected) => {
    const before = await known.catch(newestRecords)
    // whoever has left meanwhile orders nothing
    if (!page.isOnTop()) return
    const { ErrorCode, Data, Msg } = await once(
      `${service.name} ${JSON.stringify(data)}`,
      () => $request({ url: `${service.name}/Recharge`, method: 'POST', data }),
      async () => {
        const made = (await newestRecords()).find(
          record =>
            !before.some(({ OrderId }) => OrderId === record.OrderId) &&
            record.RechargeAccount === account &&
            cents(priceOf(record)) === cents(price),
        )
        if (!made) return
        const order = (await askForOrder(service, made.OrderId)).Data
        const Data = { OrderId: made.OrderId, PaymentMoney: Number(order?.AmountTotal ?? price) }
        return { ErrorCode: 200, Msg: '', Data }
      },
    )
    if (ErrorCode !== 200) return notice(Msg)
    await toPayment(page, { payOrderTypeEnum, payprice: Data.PaymentMoney }, { orderId: Data.OrderId })
  }
}
