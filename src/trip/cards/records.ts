import { list, number, optional, type Reader } from '@/shell/api/record'
import { tripCall, type TripOptions } from '@/shell/rental/tripCall'

/** The rows in a page of a list of the rental side, which has two names for them. */
const rowsIn = (sent: unknown): unknown => Object(sent).list ?? Object(sent).records

export function tripPage<Row>(row: Reader<Row>) {
  const rows = list(row)
  return (sent: unknown) => ({ List: rows(rowsIn(sent)), TotalCount: number(Object(sent).total) })
}

/** The newest records of a list, as many as pages show. Undefined when the server sends none. */
export const askForLatest = async <Row>(
  row: Reader<Row>,
  path: string,
  fields: Record<string, unknown>,
  options?: TripOptions,
) => optional(list(row))(rowsIn(await tripCall(path, { pageNum: 1, pageSize: 100, ...fields }, options)))
