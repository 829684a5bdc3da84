import { openPages } from '@/shell/navigation'
import type { Page } from '@/shell/page'

const HOME = 'trip/pages/index/index'

/** Leads back to the rental home, whether it is still open under the page or not. */
export function toTripHome({ navigateBack, redirectTo }: Page) {
  const under = openPages.map(({ row }) => row.path).lastIndexOf(HOME)
  return under >= 0 ? navigateBack(openPages.length - 1 - under) : redirectTo(HOME)
}
