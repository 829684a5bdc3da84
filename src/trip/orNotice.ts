import { Refused } from '@/shell/api/errors'
import { notice } from '@/shell/page/dialogs'

/**
 * `tripCall(...).catch(orNotice())`: the page goes on without what was refused, and the rider hears why, or `instead` of
 * that.
 */
export const orNotice =
  (instead?: string) =>
  (error: unknown): undefined => {
    if (!(error instanceof Refused)) throw error
    notice(instead ?? error.message)
  }
