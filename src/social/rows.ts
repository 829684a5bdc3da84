import { call } from '@/shell/api/call'
import type { Page } from '@/shell/api/pagedList'
import { paged, type Reader } from '@/shell/api/record'

/** One page of a list of the community, which has a name of its own for the size, and keeps what is wanted apart. */
export const askForRows = <Row>(row: Reader<Row>, url: string, { pageIndex, pageSize }: Page, search?: object) =>
  call(`Community/${url}`, { pageIndex, pageRows: pageSize, search }, { showLoading: false }).then(paged(row))
