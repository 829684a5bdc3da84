import { http, queryOf, withQuery } from '@/platform/http'
import { storage } from '@/platform/storage'
import { isBusy, Lost, orDoWithout, Unseen } from '../api/errors'
import { record, recordIn, text } from '../api/record'
import { refusal } from '../api/refused'
import { topPage } from '../page/navigation'
import { endRiderLogin, isSignedIn } from '../session/session'
import { TRIP_URL } from '../settings'
import { personal } from '../store/personal'
import { tripLogins } from './riderLogin'
import { riderId, useTrips } from './riderSession'

/** A response of the rental side: `msg` has the reason when it isn't `ok`. */
interface TripAnswer<T = unknown> {
  ok: boolean
  msg: string
  data: T
}

export interface TripOptions {
  method?: 'GET' | 'POST'
  /** Sent as JSON; most calls take a form. */
  json?: boolean
  /** The message when there is no response. */
  lost?: string
  /** The message when the server refuses without a reason. */
  refused?: string
  /** Without a status in the response the call counts as successful. */
  bare?: boolean
  /** Never sent again: a refusal is only followed by a new token, for the next try. */
  isCommand?: boolean
  /** A refusal is an answer, and has nothing to do with the token. */
  isFinal?: boolean
}

async function send<T>(
  path: string,
  data: Record<string, unknown>,
  { method = 'POST', json, lost = '出错啦', bare }: TripOptions,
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

/** A rider who has signed in by himself exchanges his token while it is still valid. */
async function exchangeToken() {
  const fields = { id: riderId() }
  const { ok, data } = await send<string | null>('/MemberUser/getTokenById', fields, { bare: true })
  if (ok) useTrips().commitToken(data ?? '')
  return ok && !!data
}

// Tokens expire after a week, and a refusal doesn't tell whether that is the reason. So the token is renewed after six days
// and after every refusal.
const SIX_DAYS = 518_400_000
const MINUTE = 60000
/** When a renewal was no use, which isn't repeated within a minute, and whether the rider has to sign in again. */
const useless = personal(() => ({ at: 0, hasEnded: false }))
const renewedInVain = (hasEnded = false) => void (useless.value = { at: Date.now(), hasEnded })

let renewing: Promise<boolean | undefined> | undefined
async function renew() {
  if (!isSignedIn() || Math.abs(Date.now() - useless.value.at) < MINUTE) return false
  const isRenewed = await (renewing ??= (useTrips().isGuest ? exchangeToken() : tripLogins(true))
    .catch(orDoWithout)
    .finally(() => (renewing = undefined)))
  if (!isRenewed) renewedInVain(isRenewed === false)
  return !!isRenewed
}

/** Renews the token of a refused request, unless that has happened since. Resolves with whether there is a new one. */
async function renewAfter(token: string) {
  const trips = useTrips()
  const page = topPage.value
  const isRenewed = trips.token !== token || (await renew())
  if (!isRenewed && useless.value.hasEnded && trips.isGuest && topPage.value === page) void endRiderLogin()
  return isRenewed
}

/**
 * Sends a request to the rental side; use `tripCall` for its data. A refused question is sent once more with a new token.
 * Throws a `Lost` when there is no valid response. Responses to an earlier user or rider are dropped.
 */
export async function $http<T = unknown>(
  path: string,
  data: Record<string, unknown> = {},
  options: TripOptions = {},
): Promise<TripAnswer<T>> {
  if (Date.now() - useTrips().loginTime > SIX_DAYS) await renew()
  const { token } = useTrips()
  const answer = await send<T>(path, data, options)
  if (answer.ok || options.isFinal) return answer
  const isRenewed = renewAfter(token)
  if (options.isCommand || !(await isRenewed)) return answer
  const next = await send<T>(path, data, options)
  if (!next.ok) renewedInVain()
  return next
}

/**
 * Calls the rental side as `call` does the app API: resolves with the data of the response, to be read by a record, and
 * throws a `Refused` when the server says no. Only for queries, since a refused call is repeated with a new token.
 */
export async function tripCall(path: string, fields?: Record<string, unknown>, options?: TripOptions) {
  const { ok, msg, data } = await $http<unknown>(path, fields, options)
  if (!ok) throw refusal(msg || options?.refused)
  return data
}

/** Sends a command, which is never repeated automatically. */
export const tripCommand = (path: string, fields?: Record<string, unknown>, options?: TripOptions) =>
  tripCall(path, fields, { ...options, isCommand: true })

const Message = record({ msg: text })
/** The same, but resolves with the server's message to the rider, which some services put into the data. */
export async function tripMessage(path: string, fields?: Record<string, unknown>, options?: TripOptions) {
  const { ok, msg, data } = await $http<unknown>(path, fields, { ...options, isCommand: true })
  const message = Message(data)?.msg || msg
  if (!ok) throw refusal(message || options?.refused)
  return message
}
