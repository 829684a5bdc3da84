import { notice } from '@/shell/page/dialogs'
import { Handled } from '@/shell/api/errors'
import { usePage } from '@/shell/page/page'

const MOMENT = 3000

/** Tells the person why there is nothing to see on this page, and leads back once he has read it. */
export function useLeave() {
  const { after, navigateBack, isOnTop } = usePage()
  let isLeaving = false
  return function leave(why: string, ms = MOMENT) {
    if (isLeaving) return
    // the load ends unfinished, and starts anew when the person is back
    if (!isOnTop()) throw new Handled(`nobody to tell: ${why}`)
    isLeaving = true
    notice(why || '出错啦', undefined, ms)
    after(ms, navigateBack)
  }
}
