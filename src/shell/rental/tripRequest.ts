import { http, queryOf, withQuery } from '@/platform/http'
import { storage } from '@/platform/storage'
import { Failed, isBusy, Lost, Unseen } from '../api/errors'
import { recordIn } from '../api/record'
import { pageStack, topPage } from '../page/navigation'
import { paths } from '../page/paths'
import { isSignedIn } from '../session/session'
import { TRIP_URL } from '../settings'
import { personal } from '../store/personal'
import { useTrips } from './riderSession'
import { askToSignIn, tripLogins } from './tripLogin'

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

/** The id of the current rider. */
export const riderId = () => useTrips().userInfo.id

const isAtLogin = () => pageStack()[0]?.row.path === paths.login

async function send<T>(
  path: string,
  data: Record<string, unknown>,
  { method = 'POST', json, lost = '出错啦', bare }: TripOptions,
): Promise<TripAnswer<T>> {
  const page = topPage.value?.key
  const headers: Record<string, string> = {
    'Content-Type': json ? 'application/json' : 'application/x-www-form-urlencoded',
  }
  if (!isAtLogin() && !storage.get('TokenEnded')) headers.Authorization = useTrips().token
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

async function exchangeToken() {
  const trips = useTrips()
  const { ok, data: token } = await send<string | null>('/MemberUser/getTokenById', { id: riderId() }, { bare: true })
  if (!ok || !token) return false
  trips.commitToken(token)
  trips.commitLoginTime(Date.now())
  return true
}

let exchanging: Promise<boolean> | undefined
/** Riders who have signed in on the rental side's own pages exchange their token while it is still valid. */
const renewOwn = () => (exchanging ??= exchangeToken().finally(() => (exchanging = undefined)))

const SIX_DAYS = 518_400_000
const MINUTE = 60000
/** The result of renewing a token. 'none': the rider has to sign in again. 'same': it couldn't be tried. */
type Renewal = 'new' | 'none' | 'same'
/** The last renewal that failed, which isn't repeated within a minute. */
const failed = personal(() => ({ renewal: 'same' as Renewal, at: 0 }))
const fail = (renewal: Renewal) => (failed.value = { renewal, at: Date.now() }).renewal

/** Renews the token in the background, unless that has happened since the request was sent. */
async function renew(token: string): Promise<Renewal> {
  if (!isSignedIn() || isAtLogin()) return 'same'
  if (useTrips().token !== token) return 'new'
  if (Math.abs(Date.now() - failed.value.at) < MINUTE) return failed.value.renewal
  try {
    return (await (useTrips().isGuest ? renewOwn() : tripLogins(true))) ? 'new' : fail('none')
  } catch (error) {
    if (!(error instanceof Failed)) throw error
    return fail('same')
  }
}

/** Renews the token of a refused request. Resolves with whether there is a new one. */
async function renewAfter(token: string) {
  const page = topPage.value
  const renewal = await renew(token)
  if (renewal === 'none' && useTrips().isGuest && topPage.value === page) void askToSignIn()
  return renewal === 'new'
}

/**
 * Sends a request to the rental side; use `tripCall` for its data. Throws a `Lost` when there is no valid response.
 * Responses to an earlier user or rider are dropped.
 *
 * Tokens expire after a week, and a refusal doesn't tell whether that is the reason. So the token is renewed after six
 * days and after every refusal, and a refused question is sent once more.
 */
export async function $http<T = unknown>(
  path: string,
  data: Record<string, unknown> = {},
  options: TripOptions = {},
): Promise<TripAnswer<T>> {
  const trips = useTrips()
  if (Date.now() - (trips.loginTime ?? 0) > SIX_DAYS) await renew(trips.token)
  const { token } = trips
  const answer = await send<T>(path, data, options)
  if (answer.ok || options.isFinal) return answer
  const isRenewed = renewAfter(token)
  if (options.isCommand || !(await isRenewed)) return answer
  const next = await send<T>(path, data, options)
  if (!next.ok) fail('same')
  return next
}
