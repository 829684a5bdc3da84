import { type Ref, watch } from 'vue'
import { usePage } from '@/shell/page/page'

/** Less than this isn't scrolling: a tap may move the page a little. */
const SLOP = 10

/**
 * Closes menus and inputs when the user scrolls or leaves the page. One is open while any of `open` has a value. The
 * returned function has to be called after the app itself has scrolled.
 */
export function useScrolledAway(open: Ref<unknown>[], close: () => void) {
  const { onScroll, onHide, scroller } = usePage()
  let stood = 0
  const stay = () => void (stood = scroller()?.scrollTop ?? 0)
  watch(open, stay)
  onScroll(top => Math.abs(top - stood) > SLOP && close())
  onHide(close)
  return stay
}
