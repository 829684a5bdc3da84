import { watch, type Ref } from 'vue'
import { usePage } from '@/shell/page/page'

/** A tap may move the page a little, and a page that comes to rest goes on for a moment. */
const SLOP = 10

/**
 * Closes menus and the like when the person scrolls on. They are open as long as one of `open` has a value. Returns what
 * to call when the app itself has moved the page.
 */
export function useScrolledAway(open: Ref<unknown>[], close: () => void) {
  const { onScroll, scroller } = usePage()
  let stood = 0
  const stay = () => void (stood = scroller()?.scrollTop ?? 0)
  watch(open, stay)
  onScroll(top => Math.abs(top - stood) > SLOP && close())
  return stay
}
