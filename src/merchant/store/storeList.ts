import { quietCall } from '@/shell/api/call'
import type { Paging } from '@/shell/api/pagedList'
import { paged, type Reader } from '@/shell/api/record'

/** One page of a list of the store. Its rows lie one level deeper than those of other lists. */
export async function askForPage<Row>(row: Reader<Row>, url: string, { pageIndex, pageSize }: Paging, filter: object) {
  const data = await quietCall(url, { PageIndex: pageIndex, PageSize: pageSize, ...filter })
  return paged(row)(Object(data).Page)
}
