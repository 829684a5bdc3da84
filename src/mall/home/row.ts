import type { PageRow } from '@/shell/page/navigation'
import { paths } from '@/shell/page/paths'

/** In a file of its own, since the app starts with it. */
export const homeRow: PageRow = {
  path: paths.home,
  ownBar: true,
  isTabBar: true,
  isQuit: true,
  pullDown: true,
  lightText: true,
  screen: () => import('./HomePage.vue'),
}
