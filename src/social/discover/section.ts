import { watch } from 'vue'
import type { PagedList } from '@/shell/api/pagedList'
import { id, record, text, type Read } from '@/shell/api/record'
import { usePage } from '@/shell/page/page'

/** A class, by the id under which the server keeps it. */
export const DicEntry = record({ DicId: id, DicContent: text })
export type DicEntry = Read<typeof DicEntry>

/**
 * One of the sections of the discover tab. All of them stay as they are while another one is open; this one starts
 * again when the person pulls it down, or opens it and there was nothing.
 */
export function useSection(isOpen: () => boolean, isEmpty: () => boolean, reload: () => unknown) {
  watch(isOpen, open => open && isEmpty() && reload())
  // the mark goes at once; what is new shows when it comes
  usePage().onPullDown(() => void (isOpen() && reload()))
}

/** A list that stands on the page beside others, and grows only while the person looks at it. */
export function useListBeside(isOpen: () => boolean, list: PagedList<any>) {
  const { onShow, onBottom } = usePage()
  onShow(() => list.status === 'failed' && list.next())
  onBottom(() => isOpen() && list.next())
}
