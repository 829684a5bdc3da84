import { storage } from '@/platform/storage'
import { complete } from '../api/answer'
import { notice } from '../page/dialogs'
import type { Page } from '../page/page'
import { $request } from '../api/request'
import { isSignedIn } from './session'
import { useTrips, type Rider } from '../store/riderSession'
import { $http, refusal } from '../api/tripRequest'

interface TripSignIn {
  data: { token: string; userInfo: Rider }
  /** Missing while the account isn't bound to WeChat. */
  WechatOpenId?: string
}

const numbers = [
  ...(['wallet', 'voucher', 'member', 'deposit', 'discount'] as const),
  ...(['energy', 'frequency', 'integral', 'integralFreeze'] as const),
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

/** Signs the user in to the rental side. Resolves whether it worked. */
export async function tripLogins(silent = false): Promise<boolean> {
  const record = (await authorizeTrip(silent))?.data
  if (!record) return false
  storage.set('trip_data', record)
  const trips = useTrips()
  trips.commitLoginStte(true)
  trips.commitToken(record.token)
  trips.commitLoginTime(Date.now())
  trips.commitUser(readRider(record.userInfo))
  trips.commitGroup(false)
  return true
}

export const TRIP_CLOSED = '出行维护中，请等待'

/** Whoever is signed in to the app becomes a rider without a word, and is one no longer than that. */
function signedInRider() {
  const { token, userInfo } = useTrips()
  return isSignedIn() && token && userInfo.id ? (userInfo as Rider) : undefined
}

/**
 * For what only a rider can do: true once there is one. A visitor is asked whether he wants to sign in, and his no is
 * remembered.
 */
export async function ensureRider({ confirmDialog, navigateTo }: Page, question = '登录即可使用，是否去登录？') {
  if (signedInRider()) return true
  if (isSignedIn()) {
    if (await tripLogins()) return true
    notice(TRIP_CLOSED)
  } else if (await confirmDialog({ content: question })) await navigateTo('pages/login/login')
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

/** The rider's record as the server has it now: his money, his swaps. What it refuses is told in the page. */
export async function refreshRider(lost?: string): Promise<Rider> {
  const ask = async () => $http<Rider>('/MemberUser/getUserById', { id: (await theRider()).id }, { lost })
  let { ok, msg, data } = await ask()
  if (/查询不到用户|虚拟id未绑定/.test(msg)) {
    // the sign-in has lapsed; the one to the app still holds
    await tripLogins(true)
    ;({ ok, msg, data } = await ask())
  }
  if (!ok || !data) throw refusal(msg || lost)
  const rider = readRider(data)
  useTrips().commitUser(rider)
  return rider
}
