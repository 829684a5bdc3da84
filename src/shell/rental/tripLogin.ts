import { storage } from '@/platform/storage'
import { call } from '../api/call'
import { orNothing } from '../api/errors'
import { record, text, whole } from '../api/record'
import { confirmDialog, notice } from '../page/dialogs'
import { navigateTo } from '../page/navigation'
import type { Page } from '../page/page'
import { paths } from '../page/paths'
import { personal } from '../store/personal'
import { Rider, SignInRecord, useTrips } from './riderSession'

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
  const trips = useTrips()
  // another rider may have signed in meanwhile
  if (trips.isGuest) return true
  if (!answer) return false
  trips.signIn(answer.data, false)
  return true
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

/** The page to sign in again: the rental side's own one for riders who have used that. */
export const riderLoginPath = () => (useTrips().isGuest ? 'navPage/tripPage/phoneLogin' : paths.login)

const declinesSignIn = personal(() => false)
/** Offers to sign in again, until the user declines. */
export async function askToSignIn() {
  if (declinesSignIn.value) return
  declinesSignIn.value = true
  if (!(await confirmDialog({ title: '提示', content: '登录过期，是否重新登录' })))
    return notice('取消登录可能会导致很多功能异常')
  declinesSignIn.value = false
  await navigateTo(riderLoginPath())
}

/** An action that a visitor has begun before the login. */
export const actionBeforeLogin = personal<((page: Page) => unknown) | undefined>(() => undefined)
/** Continues that action on the page where the user has arrived. */
export function goOnWithBegun(page: Page) {
  const goOn = actionBeforeLogin.value
  actionBeforeLogin.value = undefined
  return goOn?.(page)
}
