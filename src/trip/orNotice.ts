import { Refused } from '@/shell/api/errors'
import { notice } from '@/shell/page/dialogs'

/**
 * `tripCall(...).catch(orNotice())`: resolves with undefined when the server refuses, and shows the reason or
 * `instead`.
 */
export const orNotice =
  (instead?: string) =>
  (error: unknown): undefined => {
    if (!(error instanceof Refused)) throw error
    notice(instead ?? error.message)
  }
