import { mustHave } from '@/shell/api/call'
import { id, record, text } from '@/shell/api/record'

const NewOrder = record({
  OrderId: id,
  /** In yuan; '' where the server doesn't say it. */
  PaymentMoney: text,
})

/** An order that the server has just made and that can be paid now. */
export const newOrder = (sent: unknown) => mustHave(NewOrder(sent), '暂时无法下单，请稍后再试')
