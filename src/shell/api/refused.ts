import { notice } from '../page/dialogs'
import { topPage } from '../page/navigation'
import { Refused } from './errors'

/** The error for a refusal, or for data that a page misses in a response. */
export const refusal = (reason?: string) => new Refused(reason || '出错啦', topPage.value?.key)

/**
 * `call(...).catch(orNotice())`: resolves with undefined when the server refuses, and shows the reason or `instead`. For
 * callers that go on without the result.
 */
export const orNotice =
  (instead?: string) =>
  (error: unknown): undefined => {
    if (!(error instanceof Refused)) throw error
    notice(instead ?? error.message)
  }

/** `call(...).catch(afterRefusal(reload))`: also does something else when the server refuses. The user is told as ever. */
export const afterRefusal =
  (run: (reason: string) => unknown) =>
  (error: unknown): never => {
    if (error instanceof Refused) void run(error.message)
    throw error
  }
