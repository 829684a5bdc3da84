import { topPage } from '../page/navigation'
import { Refused } from './errors'
import { $request, type ApiResult, type RequestOptions } from './request'

/** What an answer holds. */
export function granted<Data>({ ErrorCode, Data, Msg }: ApiResult<Data>): Data {
  if (ErrorCode !== 200) throw new Refused(Msg || '出错啦', topPage.value?.key)
  return Data
}

/** What a page can't do without. Where the server has no such record the page says so. */
export function found<Found>(record: Found | undefined, otherwise: string): Found {
  if (!record) throw new Refused(otherwise, topPage.value?.key)
  return record
}

/**
 * Calls the app API, with `data` by POST, and brings what it answers for a record to read. What the server refuses ends
 * with a `Refused`, and nobody has to test for it.
 */
export const call = async (url: string, data?: object, options?: Pick<RequestOptions, 'method' | 'showLoading'>) =>
  granted(await $request<unknown>({ url, data, method: data && 'POST', ...options }))
