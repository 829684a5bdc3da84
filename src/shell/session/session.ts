import { storage } from '@/platform/storage'
import { logOutOfChat } from './chat'
import { notice } from '../page/dialogs'
import { navigateBack, navigateTo, openPages, reLaunch, topPage, whenClosed } from '../page/navigation'
import { closeSocket } from './socket'

const LOGIN = 'pages/login/login'

/**
 * Is somebody signed in? An expired token stays stored, so that the next login can tell whether it is the same user;
 * `TokenEnded` marks it as expired.
 */
export const isSignedIn = () => !!storage.get('Token') && !storage.get<boolean>('TokenEnded')

const isAtLogin = () => topPage.value?.row.path === LOGIN

/** Opens the login page, unless it is open already. */
export const openLogin = async () => void (isAtLogin() || (await navigateTo(LOGIN)))

/** Tells the user to sign in and opens the login page a moment later, unless he has left the page by then. */
export function askToLogin(text = '请登录') {
  const page = topPage.value
  notice(text)
  setTimeout(() => page === topPage.value && openLogin(), 1000)
}

/** Closes the user's socket and chat session. */
export function disconnect() {
  closeSocket()
  return logOutOfChat()
}

/** When a visitor has returned from the login page without signing in, by page. */
const declined = new Map<string, number>()
const AT_ONCE = 300

/** Runs when the login page closes. A visitor who hasn't signed in has declined. */
whenClosed(LOGIN, () => {
  declined.clear()
  // the pages under it show data of the expired login, and somebody else may be using the phone
  if (hasLapsed && !isSignedIn()) void Promise.resolve().then(() => reLaunch('pages/pageTab/home'))
  hasLapsed = false
  if (topPage.value && !isSignedIn()) declined.set(topPage.value.key, Date.now())
})

const hasDeclined = (page = '', at: number) => Math.abs(at - (declined.get(page) ?? 0)) < AT_ONCE
/** Has the visitor just returned from the login page without signing in? */
export const hasJustDeclined = () => hasDeclined(topPage.value?.key, Date.now())

/** When a request was sent, and from which page. */
export interface Asked {
  page?: string
  at: number
}

/**
 * Pages that need a login send their requests again as soon as a visitor returns to them. When he has just declined to
 * sign in, this goes back one more page instead of opening the login again. Returns whether that was the case.
 */
function leadOn({ page, at }: Asked) {
  if (!hasDeclined(page, at)) return false
  if (topPage.value?.key !== page) return true
  // the page before it hears of that before it is shown, so that a tab for everybody asks for nothing
  const before = openPages.at(-2)
  if (before) declined.set(before.key, Date.now())
  void navigateBack().then(() => topPage.value && declined.set(topPage.value.key, Date.now()))
  return true
}

let ending = false
let hasLapsed = false

/**
 * Handles an expired login. Several requests are often refused at once; only the first one opens the login page.
 */
export function endLogin(text: string, asked: Asked) {
  if (ending || isAtLogin() || leadOn(asked)) return
  ending = true
  hasLapsed ||= isSignedIn()
  storage.set('TokenEnded', true)
  notice(text)
  void disconnect()
  setTimeout(async () => {
    await openLogin()
    ending = false
  }, 500)
}
