import { computed, hasInjectionContext, inject, reactive, shallowRef } from 'vue'
import { pageKey } from '../page/pageKey'
import { Failed, Refused } from './errors'

/** Which rows of a list to send. */
export interface Paging {
  pageIndex: number
  pageSize: number
}

/** A page of a server that sends no total: after a full page there may be more. */
export const pageOf = <Row>(List: Row[], { pageIndex, pageSize }: Paging) => ({
  List,
  TotalCount: pageSize * (pageIndex - 1) + List.length + (List.length === pageSize ? 1 : 0),
})

interface Options<Row> {
  size?: number
  /** Identifies a row; a repeated one replaces the earlier one. */
  id?: (row: Row) => unknown
  /** Runs when the first rows are asked for, such as `lookAt`. What it returns runs once they are there. */
  looking?: () => (() => unknown) | undefined | false
}

/**
 * A list that loads more pages as the user scrolls. One request runs at a time, responses to an earlier reload are
 * dropped, and a page counts as read only when its rows have arrived.
 */
export function useList<Row>(
  ask: (page: Paging) => Promise<{ List: Row[]; TotalCount: number }>,
  { size = 10, id, looking }: Options<Row> = {},
) {
  const page = hasInjectionContext() ? inject(pageKey, undefined) : undefined
  const rows = shallowRef<Row[]>([])
  const state = reactive({ total: 0, answered: false, loading: false, failure: '' })
  /** How many pages are read. */
  let pages = 0
  let run = 0
  let isReloading = false

  async function load(pageIndex: number, isAfresh = false, count = 1) {
    const own = ++run
    isReloading = isAfresh
    state.loading = true
    state.failure = ''
    const seen = pageIndex === 1 && looking?.()
    try {
      const { List, TotalCount } = await ask({ pageIndex, pageSize: count * size })
      if (own !== run) return
      rows.value = isAfresh ? List : merge(rows.value, List)
      state.total = List.length ? TotalCount : rows.value.length
      state.answered = true
      // some servers limit how many rows they send at once; a page that was cut off is loaded again
      pages = count > 1 ? Math.max(1, Math.floor(List.length / size)) : pageIndex
      if (seen) seen()
    } catch (error) {
      // a failed reload keeps the rows and is shown in the page; other failures are shown at the end of the list
      const stays = isAfresh && rows.value.length > 0
      if (own === run && !stays) state.failure = error instanceof Refused ? error.message : '加载失败'
      if (!(error instanceof Failed) || (own === run && stays)) throw error
    } finally {
      if (own === run) state.loading = false
    }
  }

  /** Rows without an id are never taken for one another. */
  function merge(old: Row[], fresh: Row[]) {
    const byId = new Map<unknown, Row>()
    for (const row of [...old, ...fresh]) byId.set(id?.(row) || Symbol(), row)
    return [...byId.values()]
  }

  /** Repeats the request in flight, whose page was counted before the rows have changed. */
  const askAgain = () => (isReloading ? load(1, true) : load(pages + 1))

  /** The user has reached the end while the list was loaded again, which the page reports only once. */
  let isNextWanted = false
  async function next() {
    isNextWanted = true
    if (!state.loading && (state.failure || !state.answered || rows.value.length < state.total)) await load(pages + 1)
  }

  return reactive({
    rows,
    total: computed(() => state.total),
    /** Idle with more to come, loading, failed, at the end, or at the end without any row. */
    status: computed(() => {
      if (state.loading) return 'loading'
      if (state.failure) return 'failed'
      if (!state.answered || rows.value.length < state.total) return 'more'
      return rows.value.length ? 'end' : 'empty'
    }),
    /** Why it has failed: the server's reason, if there is one. */
    failure: computed(() => state.failure),
    /**
     * Loads the first page again. The old rows stay until the new ones have arrived, or for good when that fails. `clear`
     * is for another list: it removes the old rows and scrolls to the top.
     */
    reload(clear = false) {
      if (clear) {
        page?.scroller()?.scrollTo({ top: 0 })
        rows.value = []
        state.total = 0
        state.answered = false
        pages = 0
      }
      return load(1, true)
    },
    /** Loads all pages again that were read: the user comes back to the list, and keeps his place in it. */
    async renew() {
      // a page on its way is dropped
      isNextWanted &&= state.loading
      await load(1, true, Math.max(1, Math.ceil(rows.value.length / size)))
      if (isNextWanted) await next()
    },
    /** Loads the next page, or the same one again after a failure. */
    next,
    /** Adds a row of the user's own at the top, where the server has it too. */
    async add(row: Row) {
      rows.value = merge([row], rows.value)
      state.total++
      if (state.loading) await askAgain()
    },
    /**
     * Removes rows that the server no longer lists. The rows after them have moved up there, so the last page is loaded
     * again.
     */
    async remove(gone: (row: Row) => boolean) {
      const left = rows.value.filter(row => !gone(row))
      state.total -= rows.value.length - left.length
      rows.value = left
      pages = Math.max(0, pages - 1)
      await (state.loading ? askAgain() : next())
    },
  })
}

export type PagedList<Row> = ReturnType<typeof useList<Row>>
