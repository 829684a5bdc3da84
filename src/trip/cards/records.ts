import { list, number, type Reader } from '@/shell/api/record'
import { tripCall } from '@/shell/api/tripCall'
import type { TripOptions } from '@/shell/api/tripRequest'

/** One page of a list of the rental side, which has two names for its rows. */
export function tripPage<Row>(row: Reader<Row>) {
  const rows = list(row)
  return (sent: unknown) => {
    const page = Object(sent)
    return { List: rows(page.list ?? page.records), TotalCount: number(page.total) }
  }
}

/** The newest records of a list, as many as pages show. */
export const askForLatest = async <Row>(
  row: Reader<Row>,
  path: string,
  fields: Record<string, unknown>,
  options?: TripOptions,
) => tripPage(row)(await tripCall(path, { pageNum: 1, pageSize: 100, ...fields }, options)).List
