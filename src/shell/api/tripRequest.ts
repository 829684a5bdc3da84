import { http, withQuery } from '@/platform/http'
import { storage } from '@/platform/storage'
import { Handled, isBusy, Lost } from './errors'
import { pageStack, topPage } from '../page/navigation'
import { TRIP_URL } from '../settings'
import { useTrips } from '../store/riderSession'

/** What a call to the rental side came to: whether it was carried out, why not, and what it brought. */
export interface TripAnswer<T = any> {
  ok: boolean
  msg: string
  data: T
}

interface Options {
  method?: 'GET' | 'POST'
  /** Sent as JSON; most calls take a form. */
  json?: boolean
  /** What the person is told when no answer comes. */
  lost?: string
  /** Its answer may say nothing about whether it was carried out. Then it was. */
  bare?: boolean
}

/** A page whose load was refused tells of it as it tells of a loss, and can ask again. */
export const refusal = (msg?: string) => new Lost(msg || '出错啦', topPage.value?.key, true)

/** The rider in whose name calls go out now. */
export const riderId = () => useTrips().userInfo.id

const isAtLogin = () => pageStack()[0]?.row.path === 'pages/login/login'

/**
 * Calls the rental side. Like `$request` it ends with a `Lost` without an answer, and an answer to somebody who has
 * signed out since is for nobody.
 */
export async function $http<T = any>(
  path: string,
  data: Record<string, unknown> = {},
  { method = 'POST', json, lost = '出错啦', bare }: Options = {},
): Promise<TripAnswer<T>> {
  const page = topPage.value?.key
  const headers: Record<string, string> = {
    'Content-Type': json ? 'application/json' : 'application/x-www-form-urlencoded',
  }
  if (!isAtLogin() && !storage.get('TokenEnded')) headers.Authorization = useTrips().token
  const url = TRIP_URL + path
  const call =
    method === 'GET' ? { url: withQuery(url, data) } : { url, method, body: json ? data : withQuery('', data).slice(1) }
  const Token = storage.get('Token')
  const rider = riderId()
  const answer = await http({ ...call, headers }).catch(() => undefined)
  if (Token !== storage.get('Token')) throw new Handled(`answer to an earlier login: ${path}`)
  if (rider && rider !== riderId()) throw new Handled(`answer to another rider: ${path}`)
  const body = answer && parse(answer.text)
  if (!body) throw new Lost(answer ? '服务器繁忙，请稍后再试' : lost, page, !!answer && !isBusy(answer.status))
  // orders, payments and the wallet answer with a state, all other services with a flag
  const { success, state } = body
  const isDone = success === true || state === 'success' || (!!bare && success === undefined && state === undefined)
  return { ok: isDone, msg: body.msg ?? '', data: body.data ?? null }
}

function parse(text: string) {
  try {
    const body = JSON.parse(text)
    return body && typeof body === 'object' ? body : undefined
  } catch {
    return undefined
  }
}
