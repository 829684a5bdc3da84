import type { QueryInput } from '@/shell/page/navigation'
import { kinds } from './kinds'

type Query = Record<string, string | undefined>

/** The keys by which the result page tells what was paid. */
const carried: Record<number, string> = { 1: 'GeneralCouponMoney', 3: 'OrderID' }

/** What the page that a web payment returns to passes on; nothing when it can't tell what was paid. */
export function forwarded(query: Query): QueryInput | undefined {
  const { shuobei_orderid, MoviesMyTicketsUrl } = query
  if (shuobei_orderid) return { shuobei_orderid }
  if (MoviesMyTicketsUrl) return { MoviesMyTicketsUrl }
  const kind = Number(query.payOrderTypeEnum)
  if (!kinds[kind]) return
  const key = carried[kind]
  // the bills of water, electricity and gas have one result page
  return { ...(key && { [key]: query[key] }), payOrderTypeEnum: kind === 8 || kind === 9 ? 7 : kind }
}

/** The page of the app that a return from the web leads to. */
export function pageAfterWeb(query: Query): [path: string, query?: QueryInput] | undefined {
  const { shuobei_orderid } = query
  if (shuobei_orderid) return ['shopPage/order/payment', { shuobei_orderid }]
  if (query.MoviesMyTicketsUrl) return kinds.movie.result(query)
  return kinds[Number(query.payOrderTypeEnum)]?.result(query)
}
