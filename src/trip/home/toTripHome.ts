import type { Page } from '@/shell/page'
import { backTo } from '../backTo'

/** Leads back to the rental home, whether it is still open under the page or not. */
export const toTripHome = (page: Page) => backTo(page, 'trip/pages/index/index')
