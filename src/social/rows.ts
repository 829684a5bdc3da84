import type { Page } from '@/shell/api/pagedList'
import { $request } from '@/shell/api/request'

/** One page of a list of the community, which has a name of its own for the size, and keeps what is wanted apart. */
export const askForRows = <Row>(url: string, { pageIndex, pageSize }: Page, search?: object) =>
  $request<{ List: Row[]; TotalCount: number } | null>({
    url,
    method: 'POST',
    data: { pageIndex, pageRows: pageSize, search },
    showLoading: false,
  })
