import { notice } from '../page/dialogs'
import { forgetPages, topPage } from '../page/navigation'
import type { Page } from '../page/page'
import { hasJustDeclined, isSignedIn } from './session'
import { personal } from '../store/personal'
import { Rider, useTrips, type SignInRecord } from '../store/riderSession'
import { found } from '../api/call'
import { orNothing, Refused } from '../api/errors'
import { tripCall } from '../api/tripCall'
import { refusal } from '../api/tripRequest'
import { askToSignIn, authorizeTrip, tripLogins } from './tripLogin'

export { authorizeTrip, riderLogin, tripLogins } from './tripLogin'

/**
 * Makes somebody the rider who has proven on the rental side's own pages who he is. He stays it, on all of its pages,
 * until the login to the app ends. What an earlier rider has left goes, and with `afresh` his own shop too.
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

export const TRIP_CLOSED = '出行维护中，请等待'

/**
 * Lets the user in to what knows him by his WeChat account. Whoever has bound none is led to where he does; then there's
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

/** What a visitor has begun before he went to the login. */
const begun = personal<((page: Page) => unknown) | undefined>(() => undefined)
/** Goes on with it on the page where he has arrived. */
export function goOnWithBegun(page: Page) {
  const goOn = begun.value
  begun.value = undefined
  return goOn?.(page)
}

/**
 * For what only a rider can do: true once there is one. A visitor is asked whether he wants to sign in, and his no is
 * remembered. Turning back at the login is one. `goOn` takes up what he has begun, on the next page that has a scanner:
 * whoever is new comes back from the login somewhere else.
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
  } else if (!hasJustDeclined() && (await confirmDialog({ content: question }))) {
    await navigateTo('pages/login/login')
    begun.value = goOn
  } else useTrips().commitLoginStte(false)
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
export async function refreshRider(lost?: string) {
  const page = topPage.value
  const { id } = await theRider()
  const sent = await tripCall('/MemberUser/getUserById', { id }, { lost, refused: lost }).catch(error => {
    // a new login didn't help either
    if (error instanceof Refused && topPage.value === page) void askToSignIn()
    throw error
  })
  const rider = found(Rider(sent), lost || '出错啦')
  useTrips().commitUser(sent)
  return rider
}

/** Whether the rider rents for a group. He may have joined one just now. */
export async function checkGroup() {
  const { id } = await theRider()
  // its no is the answer
  const isMember = await tripCall('/MemberGroup/whether', { userid: id }, { isFinal: true }).then(() => true, orNothing)
  useTrips().commitGroup(!!isMember)
  return !!isMember
}
