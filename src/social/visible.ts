import { computed, watch } from 'vue'
import type { PagedList } from '@/shell/api/pagedList'
import { isBlocked, type Person } from '@/shell/session/blocked'

/**
 * The rows of a list without those of blocked users. The server still sends these, so when a page adds no visible row,
 * or the user blocks somebody, the next page is loaded.
 */
export function useVisible<Row extends Person>(list: PagedList<Row>) {
  const visible = computed(() => list.rows.filter(row => !isBlocked(row)))
  watch(visible, (rows, before) => void (list.rows.length && rows.every(row => before.includes(row)) && list.next()))
  return visible
}
