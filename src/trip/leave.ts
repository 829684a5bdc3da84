import { notice } from '@/shell/dialogs'
import { usePage } from '@/shell/page'

const MOMENT = 3000

/** Tells the person why there is nothing to see on this page, and leads back once he has read it. */
export function useLeave() {
  const { after, navigateBack, isOnTop } = usePage()
  let isLeaving = false
  return function leave(why: string, ms = MOMENT) {
    if (isLeaving || !isOnTop()) return
    isLeaving = true
    notice(why || '出错啦', undefined, ms)
    after(ms, navigateBack)
  }
}
