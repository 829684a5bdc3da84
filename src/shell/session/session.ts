import { storage } from '@/platform/storage'
import { logOutOfChat } from './chat'
import { notice } from '../page/dialogs'
import { navigateBack, navigateTo, openPages, reLaunch, topPage, whenClosed } from '../page/navigation'
import { closeSocket } from './socket'
import { setChatBadge } from '../page/tabBar'
import { messageNum } from './unread'

const LOGIN = 'pages/login/login'

/**
 * Is somebody signed in? The token stays stored after the server has ended it, since the next login tells
 * by it whether the same person came back; the mark beside it says that it is over.
 */
export const isSignedIn = () => !!storage.get('Token') && !storage.get<boolean>('TokenEnded')

const isAtLogin = () => topPage.value?.row.path === LOGIN

/** Opens the login page, once however often it is asked for. */
export const openLogin = async () => void (isAtLogin() || (await navigateTo(LOGIN)))

/** Tells the user to sign in and opens the login page a moment later, unless he has gone on by then. */
export function askToLogin(text = '请登录') {
  const page = topPage.value
  notice(text)
  setTimeout(() => page === topPage.value && openLogin(), 1000)
}

/** Closes what runs in the name of the signed-in user. */
export function disconnect() {
  closeSocket()
  messageNum.value = {}
  setChatBadge()
  return logOutOfChat()
}

/** Pages that a visitor has come back to without signing in, and when. */
const declined = new Map<string, number>()
const AT_ONCE = 300

/** The login page has closed. Without a login its visitor has said no, and is back on the page under it. */
whenClosed(LOGIN, () => {
  declined.clear()
  // the pages under it are those of somebody whose login has ended; whoever holds the phone now may be another one
  if (hasLapsed && !isSignedIn()) void Promise.resolve().then(() => reLaunch('pages/pageTab/home'))
  hasLapsed = false
  if (topPage.value && !isSignedIn()) declined.set(topPage.value.key, Date.now())
})

const hasDeclined = (page = '', at: number) => Math.abs(at - (declined.get(page) ?? 0)) < AT_ONCE
/** Has a visitor come back to the page on top just now, without signing in? */
export const hasJustDeclined = () => hasDeclined(topPage.value?.key, Date.now())

/** A call, by the page on top and the time when it went out. */
export interface Asked {
  page?: string
  at: number
}

/**
 * A page that only a signed-in user may see asks again as soon as a visitor is back on it. He has just said no
 * to signing in, so he is led on to the page before it. True when the refusal needs no more.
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
 * The server no longer knows the user. Several calls are often refused at once: the first one ends the
 * login and opens the login page, the others find it done.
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
