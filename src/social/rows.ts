import { quietCall } from '@/shell/api/call'
import type { Paging } from '@/shell/api/pagedList'
import { paged, type Reader } from '@/shell/api/record'

/** One page of a list of the community. Its requests name the page size `pageRows`, and nest the filter in `search`. */
export const askForRows = <Row>(row: Reader<Row>, url: string, { pageIndex, pageSize }: Paging, search?: object) =>
  quietCall(`Community/${url}`, { pageIndex, pageRows: pageSize, search }).then(paged(row))
