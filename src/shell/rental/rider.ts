import { mustHave } from '../api/call'
import { Failed, Refused } from '../api/errors'
import { afterRefusal, refusal } from '../api/refused'
import { notice } from '../page/dialogs'
import { forgetPages, topPage } from '../page/navigation'
import type { Page } from '../page/page'
import { paths } from '../page/paths'
import { hasDeclined, isSignedIn } from '../session/session'
import { Rider, type SignInRecord, useTrips } from './riderSession'
import { tripCall } from './tripCall'
import { actionBeforeLogin, askToSignIn, riderLoginPath, TRIP_CLOSED, tripLogins } from './tripLogin'
import { riderId } from './tripRequest'

/**
 * Signs in a rider who has identified himself on the rental side's own pages. It lasts until the login to the app ends.
 * Removes the data of an earlier rider; `afresh` also removes the rider's own shop.
 */
export function signInAs({ token, userInfo }: SignInRecord, { isLeader = false, afresh = false } = {}) {
  const trips = useTrips()
  const isAnother = String(trips.userInfo.id) !== String(Rider(userInfo)?.id)
  const isGuest = isAnother || trips.isGuest
  if (isAnother) forgetPages()
  if (isAnother || afresh) trips.removeUser()
  trips.signIn({ token, userInfo }, isGuest)
  trips.commitGroup(isLeader)
}

/** The rider, undefined once the login to the app has ended. */
function signedInRider() {
  const { token, userInfo } = useTrips()
  return isSignedIn() && token && userInfo.id ? (userInfo as Rider) : undefined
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
  } else useTrips().commitLoginStte(false)
  return false
}

/** The rider, for pages that need one to load. Opens the login page for visitors, and throws. */
export async function theRider(): Promise<Rider> {
  const rider = signedInRider()
  if (rider) return rider
  if (!(await tripLogins(true))) throw refusal(TRIP_CLOSED)
  return useTrips().userInfo as Rider
}

/** The reasons of a server that doesn't know the rider. */
const UNKNOWN = /查询不到用户|虚拟id未绑定/
/** Loads the rider's current record, such as his balances. */
export async function refreshRider(lost?: string) {
  const page = topPage.value
  const { id } = await theRider()
  const sent = await tripCall('/MemberUser/getUserById', { id }, { lost, refused: lost }).catch(
    afterRefusal(reason => {
      if (UNKNOWN.test(reason) && topPage.value === page) void askToSignIn()
    }),
  )
  const rider = mustHave(Rider(sent), lost || '出错啦')
  useTrips().commitUser(sent)
  return rider
}

/** Whether the rider belongs to a group. Asks the server, since he may have joined one just now. */
export async function checkGroup() {
  const trips = useTrips()
  const { id } = await theRider()
  try {
    await tripCall('/MemberGroup/whether', { userid: id }, { isFinal: true })
    trips.commitGroup(true)
  } catch (error) {
    if (!(error instanceof Failed)) throw error
    // the server refuses when he doesn't; without an answer he is what he was
    if (error instanceof Refused) trips.commitGroup(false)
  }
  return !!trips.groupState
}

/** The server finds a group by the id of a rider who has joined one since he signed in: he is somebody else there now. */
const isOutdated = () =>
  tripCall('/MemberGroup/selectByVirtualId', { virtualId: riderId() }, { isFinal: true }).then(
    () => true,
    () => false,
  )

/**
 * Renews the sign-in of such a rider and loads the page again, or leads him to the login page where that doesn't help.
 * Resolves with whether it does: what the server says of his devices until then isn't his.
 */
export async function renewIfOutdated({ loadAgain, redirectTo }: Page) {
  if (!(await isOutdated())) return false
  // without an answer he goes on as he is
  const stays = await tripLogins(true).then(isOutdated, () => undefined)
  if (stays === undefined) return false
  if (stays) {
    notice('身份已过期，请重新登陆')
    await redirectTo(riderLoginPath())
  } else void loadAgain()
  return true
}
