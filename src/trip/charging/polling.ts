import { isInFront } from '@/platform/runtime'
import { usePage } from '@/shell/page/page'

const INTERVAL = 6000

/**
 * Loads when the page is shown, and again some time after each response, also after a lost one, as long as the page is
 * visible. Returns a function that sets the time of the next load.
 */
export function usePolling(load: () => Promise<unknown>) {
  const { onShow, after, loadAgain, isOnTop } = usePage()
  let stop = () => {}
  function loadIn(ms: number) {
    stop()
    stop = after(ms, () => isOnTop() && isInFront() && loadAgain())
  }
  onShow(async () => {
    stop()
    try {
      await load()
    } finally {
      loadIn(INTERVAL)
    }
  })
  return loadIn
}
