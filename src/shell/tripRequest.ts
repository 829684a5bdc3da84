import { http, withQuery } from '@/platform/http'
import { notice } from './dialogs'
import { pageStack } from './navigation'
import { TRIP_URL } from './settings'
import { useTrips } from './store/riderSession'

/** Orders, payments and the wallet answer with `state` "success", all other services with `success`. */
export interface TripAnswer<T = any> {
  success?: boolean
  state?: string
  msg: string
  data: T
}

export interface TripRequest {
  /** A path with its leading "/". */
  url: string
  method?: string
  /** A record travels as form fields, a text as it stands. */
  data?: Record<string, unknown> | string
  /** Takes the place of the usual headers, the rider's token with them. */
  header?: Record<string, string>
}

function usualHeader(): Record<string, string> {
  const form = { 'Content-Type': 'application/x-www-form-urlencoded' }
  return pageStack()[0]?.row.path === 'pages/login/login' ? form : { ...form, Authorization: useTrips().token }
}

/**
 * Calls the rental side. Resolves with whatever it answers, for the caller to test; rejects when no answer came,
 * after a first notice that the caller's own may follow.
 */
export async function $http<T = any>(request: TripRequest): Promise<{ statusCode: number; data: TripAnswer<T> }> {
  const { url, method = 'GET', data = {}, header = usualHeader() } = request
  const address = TRIP_URL + url
  const query = typeof data === 'string' ? data : withQuery('', data).slice(1)
  const isGet = method.toUpperCase() === 'GET'
  const call = isGet
    ? { url: query ? `${address}${url.includes('?') ? '&' : '?'}${query}` : address }
    : { url: address, body: query }
  try {
    const { status, text } = await http({ ...call, method: method.toUpperCase(), headers: header })
    return { statusCode: status, data: parse(text) }
  } catch {
    notice('操作失败')
    // callers show this record as it is
    throw Object.assign(new Error('rental side unreachable'), { errMsg: '网络异常' })
  }
}

function parse(text: string) {
  try {
    return JSON.parse(text)
  } catch {
    return { msg: '', data: null }
  }
}
