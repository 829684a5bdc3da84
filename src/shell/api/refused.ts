import { notice } from '../page/dialogs'
import { Refused } from './errors'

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
