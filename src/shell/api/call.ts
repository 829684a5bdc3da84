import { isOffline } from '@/platform/runtime'
import { Lost } from './errors'
import { refusal } from './refused'
import { $request, type ApiResult, type RequestOptions } from './request'

/** The data of a response. Throws what was refused. */
export function granted<Data>({ ErrorCode, Data, Msg }: ApiResult<Data>): Data {
  if (ErrorCode !== 200) throw refusal(Msg)
  return Data
}

/** A record that the page needs. Throws, so that the page shows `otherwise`, when the server has none. */
export function mustHave<Found>(record: Found | undefined, otherwise: string): Found {
  if (!record) throw refusal(otherwise)
  return record
}

/**
 * Calls the app API, by POST when there is `data`. Resolves with the data of the response, to be read by a record, and
 * throws a `Refused` when the server says no.
 */
export const call = async (url: string, data?: object, options?: Pick<RequestOptions, 'method' | 'showLoading'>) =>
  granted(await $request<unknown>({ url, data, method: data && 'POST', ...options }))

/** A call that shows nothing while it lasts. */
export const quietCall = (url: string, data?: object) => call(url, data, { showLoading: false })

/**
 * `call(...).catch(inDoubt('...'))`: tells what may have been carried out when the response gets lost. For commands that
 * the server takes only once, or from somebody without an account, who has no list to look at.
 */
export function inDoubt(message: string) {
  const wasOffline = isOffline()
  return async (error: unknown): Promise<never> => {
    throw error instanceof Lost && !(await wasOffline) ? new Lost(message, error.page, true) : error
  }
}
