import { storage } from '@/platform/storage'
import { notice } from '../page/dialogs'
import { navigateBack, navigateTo, openPages, topPage, whenClosed } from '../page/navigation'
import { paths } from '../page/paths'
import { logOutOfChat } from './chat'
import { closeSocket } from './socket'

/**
 * Is somebody signed in? An expired token stays stored, so that the next login can tell whether it is the same user;
 * `TokenEnded` marks it as expired.
 */
export const isSignedIn = () => !!storage.get('Token') && !storage.get<boolean>('TokenEnded')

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

/** Closes the user's socket and chat session. */
export function disconnect() {
  closeSocket()
  return logOutOfChat()
}

/** Pages whose visitor has returned from the login page without signing in. They don't open it again by themselves. */
const declined = new Set<string | undefined>()
whenClosed(paths.login, () => openPages.forEach(({ key }) => declined.add(key)))

/** Who sends a request: the page on top, by itself or for its user. */
export const asker = () => ({ page: topPage.value?.key, isUser: !!topPage.value?.isTouched })
type Asker = ReturnType<typeof asker>

/** Does a page ask by itself whose visitor has declined to sign in? What he had asked for before has ended with that. */
export const hasDeclined = (by = asker()) =>
  !isSignedIn() && declined.has(by.page) && !(by.isUser && topPage.value?.isTouched)

/**
 * Pages that need a login send their requests again as soon as a visitor returns to them. When he has declined to sign in,
 * this goes back one more page instead of opening the login again. Returns whether that was the case.
 */
function leadOn(by: Asker) {
  if (!hasDeclined(by)) return false
  const page = topPage.value
  if (!page || page.key !== by.page) return true
  if (page.row.isTabBar) page.loss = SIGN_IN
  else if (!page.isPrivate) void navigateBack().then(() => topPage.value && declined.add(topPage.value.key))
  return true
}

/** Hides what is open from others once the login has ended: it holds what the user has typed. */
export function hidePages(hasEnded: boolean) {
  openPages.forEach(page => (page.isPrivate = hasEnded && !page.row.isTabBar))
  if (hasEnded) void disconnect()
}

let ending = false

/**
 * Handles an expired login. Several requests are often refused at once; only the first one opens the login page.
 */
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
