import { storage } from '@/platform/storage'
import { call } from '../api/call'
import { orNothing } from '../api/errors'
import { record, text, whole } from '../api/record'
import { refusal } from '../api/refused'
import { notice } from '../page/dialogs'
import { forgetPages } from '../page/navigation'
import type { Page } from '../page/page'
import { paths } from '../page/paths'
import { declined, hasDeclined, isSignedIn, RENTAL, signedInRider } from '../session/session'
import { personal } from '../store/personal'
import { Rider, riderId, SignInRecord, useTrips } from './riderSession'

// How riders sign in to the rental side, and stay signed in. Mostly the app does it for its user. On the rental side's own
// pages somebody else can sign in as well: `isGuest`.

/** `WechatOpenId` is missing while the account isn't bound to WeChat. */
const TripSignIn = record({ data: whole, WechatOpenId: text })

/**
 * Signs the user in to the rental side through the app API. Undefined when that refuses, or names no rider. `silent` shows
 * no loading notice.
 */
export async function authorizeTrip(silent = false) {
  const path = 'TaZeLiTravel/AuthorizationLogin'
  const answer = await call(path, undefined, { showLoading: !silent }).then(TripSignIn, orNothing)
  const { token, userInfo } = SignInRecord(answer?.data) ?? {}
  if (answer?.data && token && Rider(userInfo)?.id) return { ...answer, data: answer.data }
}

export const TRIP_CLOSED = '出行维护中，请等待'

/**
 * The sign-in of a user who has bound a WeChat account. Without one it offers to bind it, and resolves with undefined.
 */
export async function authorizeByWechat({ confirmDialog, navigateTo }: Page) {
  const answer = await authorizeTrip()
  if (answer?.WechatOpenId) return answer
  const question = { title: '提示', content: '当前账户未绑定微信，需绑定微信', confirmText: '去绑定' }
  if (!answer) notice(TRIP_CLOSED)
  else if (await confirmDialog(question)) await navigateTo('navPage/userInfo/bind')
}

async function signIn(silent: boolean) {
  const answer = await authorizeTrip(silent)
  // another rider may have signed in meanwhile
  if (useTrips().isGuest) return true
  if (answer) useTrips().signIn(answer.data, false)
  return !!answer
}

const running = new Map<string, Promise<boolean>>()
/**
 * Signs the user in to the rental side and resolves with whether it worked. Simultaneous calls share one request. Never
 * replaces a rider who has signed in on the rental side's own pages.
 */
export async function tripLogins(silent = false): Promise<boolean> {
  if (useTrips().isGuest) return false
  const user = storage.get('Token')
  const signingIn = running.get(user) ?? signIn(silent).finally(() => running.delete(user))
  running.set(user, signingIn)
  return signingIn
}

/**
 * Signs in a rider who has identified himself on the rental side's own pages. It lasts until the login to the app ends.
 * Removes the data of an earlier rider; `afresh` also removes the rider's own shop.
 */
export function signInAs({ token, userInfo }: SignInRecord, { isLeader = false, afresh = false } = {}) {
  const trips = useTrips()
  const isAnother = String(riderId()) !== String(Rider(userInfo)?.id)
  const isGuest = isAnother || trips.isGuest
  if (isAnother) forgetPages()
  if (isAnother || afresh) trips.removeUser()
  trips.signIn({ token, userInfo }, isGuest)
  trips.commitGroup(isLeader)
}

/** An action that a visitor has begun before the login. */
const actionBeforeLogin = personal<((page: Page) => unknown) | undefined>(() => undefined)
/** Continues that action on the page where the user has arrived. */
export function goOnWithBegun(page: Page) {
  const goOn = actionBeforeLogin.value
  actionBeforeLogin.value = undefined
  return goOn?.(page)
}

/**
 * True when there is a rider. Visitors are asked to sign in, once: declining, or going back from the login page, is
 * remembered. `goOn` continues the action afterwards, on the next page with a scanner, since new users don't return to
 * the same page.
 */
export async function ensureRider(
  { confirmDialog, navigateTo }: Page,
  question = '登录即可使用，是否去登录？',
  goOn?: (page: Page) => unknown,
) {
  if (signedInRider()) return true
  if (isSignedIn()) {
    if (await tripLogins()) return true
    notice(TRIP_CLOSED)
  } else if (!hasDeclined() && (await confirmDialog({ content: question }))) {
    await navigateTo(paths.login)
    actionBeforeLogin.value = goOn
  } else declined.value.add(RENTAL)
  return false
}

/** The rider, for pages that need one to load. Opens the login page for visitors, and throws. */
export async function theRider(): Promise<Rider> {
  const rider = signedInRider()
  if (rider) return rider
  if (!(await tripLogins(true))) throw refusal(TRIP_CLOSED)
  return useTrips().userInfo as Rider
}
