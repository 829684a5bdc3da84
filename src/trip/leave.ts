import { Failed, Handled, Refused } from '@/shell/api/errors'
import { notice } from '@/shell/page/dialogs'
import { usePage } from '@/shell/page/page'

const MOMENT = 3000

/** For pages that close by themselves when there is nothing to see on them. */
export function useLeave() {
  const { after, navigateBack, isOnTop } = usePage()
  /** Tells the rider why, and leads back once he has had the time to read it. */
  function leave(why: string, ms = MOMENT) {
    // the load ends unfinished, and starts anew when the rider is back on this page
    if (!isOnTop()) throw new Handled(`not on top: ${why}`)
    notice(why, undefined, ms)
    after(ms, navigateBack)
  }
  /**
   * `call(...).catch(orLeave)`: the page closes when the server refuses what it is about, and with `Failed` as `kind` also
   * without a response.
   */
  function orLeave(error: unknown, ms = MOMENT, kind: typeof Failed = Refused): undefined {
    if (!(error instanceof kind)) throw error
    leave(error.message, ms)
  }
  return { leave, orLeave }
}
