import type { Page } from '@/shell/api/pagedList'
import { $request } from '@/shell/api/request'

/** One page of a list of the store. Its rows lie one level deeper than those of other lists. */
export async function askForPage<Row>(url: string, { pageIndex, pageSize }: Page, filter: object) {
  const { Data, ...answer } = await $request<{ Page?: { List: Row[]; TotalCount: number } | null } | null>({
    url,
    method: 'POST',
    data: { PageIndex: pageIndex, PageSize: pageSize, ...filter },
    showLoading: false,
  })
  return { ...answer, Data: Data?.Page ?? null }
}
