import { storage } from '@/platform/storage'
import { confirmDialog, notice } from '../page/dialogs'
import { forgetPages, navigateBack, navigateTo, openPages, redirectTo, topPage, whenClosed } from '../page/navigation'
import { paths } from '../page/paths'
import { type Rider, useTrips } from '../rental/riderSession'
import { forgetHandedOver, personal } from '../store/personal'
import { logOutOfChat } from './chat'
import { closeSocket } from './socket'

// Who is signed in, to the app and to the rental side, whether he has declined to be, and what happens when a login ends.
// People sign in by `login.ts` and `rental/riderLogin.ts`.

/** An expired token stays stored, so that the next login can tell whether it is the same user; `TokenEnded` marks it. */
export const isSignedIn = () => !!storage.get('Token') && !storage.get<boolean>('TokenEnded')

/** The rider that the user is on the rental side. Without a login to the app nobody is one. */
export function signedInRider() {
  const { token, userInfo } = useTrips()
  return isSignedIn() && token && userInfo.id ? (userInfo as Rider) : undefined
}

const isAtLogin = () => topPage.value?.row.path === paths.login

/** Opens the login page, unless it is open already. */
export const openLogin = async () => void (isAtLogin() || (await navigateTo(paths.login)))

export const SIGN_IN = '请登录'
/** Tells the user to sign in and opens the login page a moment later, unless he has left the page by then. */
export function askToLogin(text = SIGN_IN) {
  const page = topPage.value
  notice(text)
  setTimeout(() => page === topPage.value && openLogin(), 1000)
}

/**
 * Where people have declined to sign in, and aren't asked again until somebody else uses the app: on open pages, by their
 * keys, on the rental side before a login and after its end there.
 */
export const declined = personal(() => new Set<string | undefined>())
/** Forgotten with the next login. */
export const RENTAL = 'rental'
const RENTAL_AGAIN = 'rental again'
// who goes back from the login page isn't led there again by the pages under it
whenClosed(paths.login, () => openPages.forEach(({ key }) => declined.value.add(key)))

/** Who sends a request: the page on top, by itself or for its user. */
export const asker = () => ({ page: topPage.value?.key, isUser: !!topPage.value?.isTouched })
type Asker = ReturnType<typeof asker>

/** Does a page ask by itself whose visitor has declined to sign in? What he had asked for before has ended with that. */
export const hasDeclined = (by = asker()) =>
  !isSignedIn() && declined.value.has(by.page) && !(by.isUser && topPage.value?.isTouched)

// ---- the end of a login ----

/** Closes the user's socket and chat session. */
export function disconnect() {
  closeSocket()
  return logOutOfChat()
}

/** Hides what is open from others once the login has ended: it holds what the user has typed. */
export function hidePages(hasEnded: boolean) {
  openPages.forEach(page => (page.isPrivate = hasEnded && !page.row.isTabBar))
  if (hasEnded) void disconnect()
}

/**
 * Pages that need a login send their requests again as soon as a visitor returns to them. When he has declined to sign in,
 * this goes back one more page instead of opening the login again. Returns whether that was the case.
 */
function leadOn(by: Asker) {
  if (!hasDeclined(by)) return false
  const page = topPage.value
  if (!page || page.key !== by.page) return true
  if (page.row.isTabBar) page.loss = SIGN_IN
  else if (!page.isPrivate) void navigateBack().then(() => topPage.value && declined.value.add(topPage.value.key))
  return true
}

let ending = false
/** The server no longer takes the token. Of several requests that are refused at once the first one opens the login page. */
export function endLogin(text: string, by: Asker) {
  if (ending || isAtLogin() || leadOn(by)) return
  ending = true
  if (isSignedIn()) hidePages(true)
  storage.set('TokenEnded', true)
  notice(text)
  setTimeout(async () => {
    await openLogin()
    ending = false
  }, 500)
}

/** The page on which a rider signs in: the rental side's own one for who has come by that. */
export const riderLoginPath = () => (useTrips().isGuest ? 'navPage/tripPage/phoneLogin' : paths.login)

/** The rental side no longer knows the rider, and his token can't be renewed: offers to sign in again, until he declines. */
export async function endRiderLogin() {
  if (declined.value.has(RENTAL_AGAIN)) return
  declined.value.add(RENTAL_AGAIN)
  if (!(await confirmDialog({ title: '提示', content: '登录过期，是否重新登录' })))
    return notice('取消登录可能会导致很多功能异常')
  declined.value.delete(RENTAL_AGAIN)
  await navigateTo(riderLoginPath())
}

/** Removes all data of the user from the phone. */
export function forgetPerson() {
  forgetPages()
  storage.forgetPerson()
  useTrips().removeUser()
  forgetHandedOver()
}

/** The user signs out on this phone. */
export async function closeSession() {
  void disconnect()
  forgetPerson()
  for (const key of ['launchFlag', 'isCheck', 'serveFlag'] as const) storage.set(key, true)
  await redirectTo(paths.login)
}
