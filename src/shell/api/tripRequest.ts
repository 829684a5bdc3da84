import { http, withQuery } from '@/platform/http'
import { storage } from '@/platform/storage'
import { Handled, isBusy, isLost, Lost, Refused } from './errors'
import { pageStack, topPage } from '../page/navigation'
import { isSignedIn } from '../session/session'
import { askToSignIn, tripLogins } from '../session/tripLogin'
import { TRIP_URL } from '../settings'
import { personal } from '../store/personal'
import { useTrips } from '../store/riderSession'

/** What a call to the rental side came to: whether it was carried out, why not, and what it brought. */
export interface TripAnswer<T = any> {
  ok: boolean
  msg: string
  data: T
}

export interface TripOptions {
  method?: 'GET' | 'POST'
  /** Sent as JSON; most calls take a form. */
  json?: boolean
  /** What the person is told when no answer comes. */
  lost?: string
  /** What he is told of a refusal that gives no reason. */
  refused?: string
  /** Its answer may say nothing about whether it was carried out. Then it was. */
  bare?: boolean
  /** Its no is final: it commands something, which is never sent again by itself, or the no is the answer. */
  isFinal?: boolean
}

/** What the rental side has refused, or what a page finds missing in its answers. */
export const refusal = (msg?: string) => new Refused(msg || '出错啦', topPage.value?.key)

/** The rider in whose name calls go out now. */
export const riderId = () => useTrips().userInfo.id

const isAtLogin = () => pageStack()[0]?.row.path === 'pages/login/login'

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

async function exchangeToken() {
  const trips = useTrips()
  const { ok, data: token } = await send<string | null>('/MemberUser/getTokenById', { id: riderId() }, { bare: true })
  if (!ok || !token) return false
  trips.commitToken(token)
  trips.commitLoginTime(Date.now())
  return true
}

let exchanging: Promise<boolean> | undefined
/** Who has signed in by himself gets a new token for the one that he has, as long as that holds. */
const renewOwn = () => (exchanging ??= exchangeToken().finally(() => (exchanging = undefined)))

const SIX_DAYS = 518_400_000
const MINUTE = 60000
/** What a rider has in place of his token: a new one, none since he has to prove again who he is, or still the same. */
type Renewal = 'new' | 'none' | 'same'
/** The last renewal that didn't help. Nobody tries again at once. */
const failed = personal(() => ({ renewal: 'same' as Renewal, at: 0 }))
const fail = (renewal: Renewal) => (failed.value = { renewal, at: Date.now() }).renewal

/** Lets the rider sign in anew, without a word, unless that has been done since he got this token. */
async function renew(token: string): Promise<Renewal> {
  if (!isSignedIn() || isAtLogin()) return 'same'
  if (useTrips().token !== token) return 'new'
  if (Math.abs(Date.now() - failed.value.at) < MINUTE) return failed.value.renewal
  try {
    return (await (useTrips().isGuest ? renewOwn() : tripLogins(true))) ? 'new' : fail('none')
  } catch (error) {
    if (!isLost(error)) throw error
    return fail('same')
  }
}

/**
 * Calls the rental side. Like `$request` it ends with a `Lost` without an answer, and an answer to somebody who has
 * signed out since is for nobody.
 *
 * A sign-in there ends after a week, and nothing in an answer tells. So it is renewed when it may be old, and when
 * something is refused, which is then asked for once more.
 */
export async function $http<T = any>(
  path: string,
  data: Record<string, unknown> = {},
  options: TripOptions = {},
): Promise<TripAnswer<T>> {
  const trips = useTrips()
  if (Date.now() - (trips.loginTime ?? 0) > SIX_DAYS) await renew(trips.token)
  const { token } = trips
  const answer = await send<T>(path, data, options)
  if (answer.ok || options.isFinal) return answer
  const page = topPage.value
  const renewal = await renew(token)
  if (renewal === 'none' && trips.isGuest && topPage.value === page) void askToSignIn()
  if (renewal !== 'new') return answer
  const next = await send<T>(path, data, options)
  if (!next.ok) fail('same')
  return next
}

function parse(text: string) {
  try {
    const body = JSON.parse(text)
    return body && typeof body === 'object' ? body : undefined
  } catch {
    return undefined
  }
}
