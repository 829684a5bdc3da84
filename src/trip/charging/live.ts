import { isInFront } from '@/platform/runtime'
import { usePage } from '@/shell/page/page'

const EVERY = 6000

/**
 * Loads when the page is shown, and again some time after each answer, also after one that got lost, as long as the page
 * is seen. What it returns sets the time of the next question.
 */
export function useLive(load: () => Promise<unknown>) {
  const { onShow, after, loadAgain, isOnTop } = usePage()
  let stop = () => {}
  function askIn(ms: number) {
    stop()
    stop = after(ms, () => isOnTop() && isInFront() && loadAgain())
  }
  onShow(async () => {
    stop()
    try {
      await load()
    } finally {
      askIn(EVERY)
    }
  })
  return askIn
}
