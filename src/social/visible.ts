import { computed, watch } from 'vue'
import type { PagedList } from '@/shell/api/pagedList'
import { isBlocked, type Person } from '@/shell/session/blocked'

/**
 * The rows of a list without those of people whom the person has blocked. Servers still count them: where nothing is
 * left of a page, the next one is loaded.
 */
export function useVisible<Row extends Person>(list: PagedList<Row>) {
  const visible = computed(() => list.rows.filter(row => !isBlocked(row)))
  watch(
    () => list.rows,
    (rows, before) => {
      const fresh = rows.filter(row => !before.includes(row))
      if (fresh.length && fresh.every(isBlocked)) void list.next()
    },
  )
  return visible
}
