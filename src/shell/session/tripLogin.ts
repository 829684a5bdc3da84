import { storage } from '@/platform/storage'
import { complete } from '../api/answer'
import { $request } from '../api/request'
import { confirmDialog } from '../page/dialogs'
import { navigateTo } from '../page/navigation'
import { personal } from '../store/personal'
import { useTrips, type Rider, type SignInRecord } from '../store/riderSession'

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
  return true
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

/** Where a rider signs in again: who has done it by himself goes to the rental side's own page. */
export const riderLogin = () => (useTrips().isGuest ? 'navPage/tripPage/phoneLogin' : 'pages/login/login')

const hasDeclined = personal(() => false)
/** Whoever doesn't want to sign in again isn't asked a second time. */
export async function askToSignIn() {
  if (hasDeclined.value) return
  hasDeclined.value = true
  if (!(await confirmDialog({ title: '提示', content: '登录过期，是否重新登录' }))) return
  hasDeclined.value = false
  await navigateTo(riderLogin())
}
