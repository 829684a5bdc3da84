import { storage } from '@/platform/storage'
import { complete } from '../api/answer'
import { isLost } from '../api/errors'
import { confirmDialog, notice } from '../page/dialogs'
import { forgetPages, navigateTo, topPage } from '../page/navigation'
import type { Page } from '../page/page'
import { $request } from '../api/request'
import { hasJustDeclined, isSignedIn } from './session'
import { personal } from '../store/personal'
import { useTrips, type Rider, type SignInRecord } from '../store/riderSession'
import { $http, refusal, type TripAnswer } from '../api/tripRequest'

interface TripSignIn {
  data: SignInRecord
  /** Missing while the account isn't bound to WeChat. */
  WechatOpenId?: string
}

const numbers: (keyof Rider)[] = [
  'wallet',
  'voucher',
  'member',
  'deposit',
  'discount',
  'energy',
  'frequency',
  'integral',
  'integralFreeze',
]
export const readRider = (record: Rider): Rider => complete(record, { numbers, texts: ['phone', 'nickname', 'avatar'] })

/** Asks the rental side to let the user in. Resolves with nothing when it refused. `silent`: nobody waits for it. */
export async function authorizeTrip(silent = false): Promise<TripSignIn | undefined> {
  const { ErrorCode, Data } = await $request<TripSignIn | null>({
    url: 'TaZeLiTravel/AuthorizationLogin',
    showLoading: !silent,
  })
  if (ErrorCode === 200 && Data?.data) return Data
}

async function signIn(silent: boolean) {
  const record = (await authorizeTrip(silent))?.data
  const trips = useTrips()
  // somebody may have signed in by himself meanwhile
  if (trips.isGuest) return true
  if (!record) return false
  trips.signIn({ ...record, userInfo: readRider(record.userInfo) }, false)
  trips.commitGroup(false)
  return true
}

/**
 * Makes somebody the rider who has proven on the rental side's own pages who he is. He stays it, on all of its pages,
 * until the login to the app ends. What an earlier rider has left goes, and with `afresh` his own shop too.
 */
export function signInAs({ token, userInfo }: SignInRecord, { isLeader = false, afresh = false } = {}) {
  const trips = useTrips()
  const isAnother = String(trips.userInfo.id) !== String(userInfo.id)
  const isGuest = isAnother || trips.isGuest
  if (isAnother) forgetPages()
  if (isAnother || afresh) trips.removeUser()
  trips.signIn({ token, userInfo: readRider(userInfo) }, isGuest)
  trips.commitGroup(isLeader)
}

const running = new Map<string, Promise<boolean>>()
/**
 * Signs the user in to the rental side. Resolves whether it worked. Whoever asks meanwhile gets the same sign-in. Nobody
 * is put in the place of a rider who has signed in by himself.
 */
export async function tripLogins(silent = false): Promise<boolean> {
  if (useTrips().isGuest) return false
  const user = storage.get('Token')
  const signingIn = running.get(user) ?? signIn(silent).finally(() => running.delete(user))
  running.set(user, signingIn)
  return signingIn
}

export const TRIP_CLOSED = '出行维护中，请等待'

/**
 * The same for what knows the user by his WeChat account. Whoever has bound none is led to where he does; then there's
 * no answer.
 */
export async function authorizeByWechat({ confirmDialog, navigateTo }: Page) {
  const answer = await authorizeTrip()
  if (answer?.WechatOpenId) return answer
  const question = { title: '提示', content: '当前账户未绑定微信，需绑定微信', confirmText: '去绑定' }
  if (!answer) notice(TRIP_CLOSED)
  else if (await confirmDialog(question)) await navigateTo('navPage/userInfo/bind')
}

/** Whoever is signed in to the app becomes a rider without a word, and is one no longer than that. */
function signedInRider() {
  const { token, userInfo } = useTrips()
  return isSignedIn() && token && userInfo.id ? (userInfo as Rider) : undefined
}

/**
 * For what only a rider can do: true once there is one. A visitor is asked whether he wants to sign in, and his no is
 * remembered. Turning back at the login is one.
 */
export async function ensureRider({ confirmDialog, navigateTo }: Page, question = '登录即可使用，是否去登录？') {
  if (signedInRider()) return true
  if (isSignedIn()) {
    if (await tripLogins()) return true
    notice(TRIP_CLOSED)
  } else if (!hasJustDeclined() && (await confirmDialog({ content: question }))) await navigateTo('pages/login/login')
  else useTrips().commitLoginStte(false)
  return false
}

/** The rider for whom a page loads. A visitor is led to the login page, and the load ends. */
export async function theRider(): Promise<Rider> {
  const rider = signedInRider()
  if (rider) return rider
  if (!(await tripLogins(true))) throw refusal(TRIP_CLOSED)
  return useTrips().userInfo as Rider
}

const SIX_DAYS = 518_400_000
/**
 * Makes a sign-in last on, which ends after a week. The old one still holds, so that nobody hears when this fails: the
 * next visit tries again.
 */
export async function renewSignIn() {
  const trips = useTrips()
  const { id } = trips.userInfo
  if (!id || Date.now() - (trips.loginTime ?? 0) <= SIX_DAYS) return
  try {
    const { ok, data: token } = await $http<string | null>('/MemberUser/getTokenById', { id }, { bare: true })
    if (!ok || !token) return
    trips.commitToken(token)
    trips.commitLoginTime(Date.now())
  } catch (error) {
    if (!isLost(error)) throw error
  }
}

const hasDeclined = personal(() => false)
/** Whoever doesn't want to sign in again isn't asked a second time. */
async function askToSignIn() {
  if (hasDeclined.value) return
  hasDeclined.value = true
  if (!(await confirmDialog({ title: '提示', content: '登录过期，是否重新登录' }))) return
  hasDeclined.value = false
  await navigateTo(useTrips().isGuest ? 'navPage/tripPage/phoneLogin' : 'pages/login/login')
}

/**
 * Asks about the rider himself. Whatever the words of a refusal, it may mean that his sign-in has lapsed: it is renewed
 * once, without a word. Where that doesn't help he is asked to sign in.
 */
export async function askAsRider<T>(path: string, lost?: string): Promise<TripAnswer<T>> {
  const page = topPage.value
  const ask = async () => $http<T>(path, { id: (await theRider()).id }, { lost })
  const answer = await ask()
  if (answer.ok) return answer
  const { isGuest } = useTrips()
  if (!isGuest && !(await tripLogins(true))) throw refusal(TRIP_CLOSED)
  const next = isGuest ? answer : await ask()
  if (!next.ok && topPage.value === page) void askToSignIn()
  return next
}

/** The rider's record as the server has it now: his money, his swaps. What it refuses is told in the page. */
export async function refreshRider(lost?: string): Promise<Rider> {
  const { ok, msg, data } = await askAsRider<Rider>('/MemberUser/getUserById', lost)
  if (!ok || !data) throw refusal(msg || lost)
  const rider = readRider(data)
  useTrips().commitUser(rider)
  return rider
}
