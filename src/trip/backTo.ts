import { openPages, type QueryInput } from '@/shell/page/navigation'
import type { Page } from '@/shell/page/page'

/** Goes back to a page when it is still open under this one, otherwise replaces this page with it. */
export function backTo({ isOnTop, navigateBack, redirectTo }: Page, path: string, query?: QueryInput) {
  const under = openPages.map(({ row }) => row.path).lastIndexOf(path)
  return under >= 0 && isOnTop() ? navigateBack(openPages.length - 1 - under) : redirectTo(path, query)
}
