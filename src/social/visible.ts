import { computed, watch } from 'vue'
import type { PagedList } from '@/shell/api/pagedList'
import { isBlocked, type Person } from '@/shell/session/blocked'

/**
 * The rows of a list without those of people whom the person has blocked. Servers still count them: where a page brings
 * nothing to see, or he blocks somebody, the next one is loaded.
 */
export function useVisible<Row extends Person>(list: PagedList<Row>) {
  const visible = computed(() => list.rows.filter(row => !isBlocked(row)))
  watch(visible, (rows, before) => void (list.rows.length && rows.every(row => before.includes(row)) && list.next()))
  return visible
}
