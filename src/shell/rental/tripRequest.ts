import { http, queryOf, withQuery } from '@/platform/http'
import { storage } from '@/platform/storage'
import { isBusy, Lost, Unseen } from '../api/errors'
import { recordIn } from '../api/record'
import { topPage } from '../page/navigation'
import { isSignedIn } from '../session/session'
import { TRIP_URL } from '../settings'
import { riderId, useTrips } from './riderSession'

/** A response of the rental side: `msg` has the reason when it isn't `ok`. */
export interface TripAnswer<T = unknown> {
  ok: boolean
  msg: string
  data: T
}

export interface TripRequest {
  method?: 'GET' | 'POST'
  /** Sent as JSON; most calls take a form. */
  json?: boolean
  /** The message when there is no response. */
  lost?: string
  /** Without a status in the response the call counts as successful. */
  bare?: boolean
}

/**
 * Sends a request to the rental side once; use `tripCall`, which renews the token. Throws a `Lost` when there is no valid
 * response. Responses to an earlier user or rider are dropped.
 */
export async function sendToTrip<T>(
  path: string,
  data: Record<string, unknown>,
  { method = 'POST', json, lost = '出错啦', bare }: TripRequest,
): Promise<TripAnswer<T>> {
  const page = topPage.value?.key
  const headers: Record<string, string> = {
    'Content-Type': json ? 'application/json' : 'application/x-www-form-urlencoded',
  }
  if (isSignedIn()) headers.Authorization = useTrips().token
  const url = TRIP_URL + path
  const call = method === 'GET' ? { url: withQuery(url, data) } : { url, method, body: json ? data : queryOf(data) }
  const Token = storage.get('Token')
  const rider = riderId()
  const answer = await http({ ...call, headers }).catch(() => undefined)
  if (Token !== storage.get('Token')) throw new Unseen(`answer to an earlier login: ${path}`)
  // one server may write his id as a number, and another one as a text
  if (rider && String(rider) !== String(riderId())) throw new Unseen(`answer to another rider: ${path}`)
  const body = answer && recordIn(answer.text)
  if (!body) throw new Lost(answer ? '服务器繁忙，请稍后再试' : lost, page, !!answer && !isBusy(answer.status))
  // orders, payments and the wallet respond with a `state`, all others with a `success` flag
  const { success, state } = body
  const isDone = success === true || state === 'success' || (!!bare && success === undefined && state === undefined)
  return { ok: isDone, msg: body.msg ?? '', data: body.data ?? null }
}
