import { watch } from 'vue'
import type { PagedList } from '@/shell/api/pagedList'
import { id, type Read, record, text } from '@/shell/api/record'
import { usePage } from '@/shell/page/page'

/** A category. */
export const DicEntry = record({ DicId: id, DicContent: text })
export type DicEntry = Read<typeof DicEntry>

/**
 * A section of the discover tab. Closed sections keep their state. A section reloads on a pull, and when it is opened
 * while it is empty.
 */
export function useSection(isOpen: () => boolean, isEmpty: () => boolean, reload: () => unknown) {
  watch(isOpen, open => open && isEmpty() && reload())
  // not awaited: the mark of the pull disappears at once
  usePage().onPullDown(() => void (isOpen() && reload()))
}

/** A list in a section, which loads more only while its section is open. */
export function useListBeside(isOpen: () => boolean, list: PagedList<unknown>) {
  const { onShow, onBottom } = usePage()
  onShow(() => list.status === 'failed' && list.next())
  onBottom(() => isOpen() && list.next())
}
