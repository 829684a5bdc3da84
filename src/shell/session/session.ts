import { watch } from 'vue'
import { onForeground } from '@/platform/runtime'
import { storage } from '@/platform/storage'
import { logOutOfChat } from './chat'
import { notice } from '../page/dialogs'
import { navigateBack, navigateTo, openPages, topPage, whenClosed } from '../page/navigation'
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

/** Pages whose visitor has returned from the login page without signing in. They don't open it again by themselves. */
const declined = new Set<string>()
whenClosed(LOGIN, () => openPages.forEach(({ key }) => declined.add(key)))

let shownAt = 0
const shown = () => void (shownAt = Date.now())
watch(topPage, shown, { flush: 'sync' })
onForeground(shown)
/** What a page asks for by itself, it asks for so soon after it is shown. */
const AT_ONCE = 300

/** When a request was sent, and from which page. */
export interface Asked {
  page?: string
  at: number
}
const hasDeclined = ({ page = '', at }: Asked) => !isSignedIn() && declined.has(page) && at - shownAt < AT_ONCE
/** Is a page shown again whose visitor has declined to sign in? */
export const hasJustDeclined = () => hasDeclined({ page: topPage.value?.key, at: Date.now() })

/** Pages that were open when the login expired. They hold what the user has typed. */
const kept = new Set<string>()

/**
 * Pages that need a login send their requests again as soon as a visitor returns to them. When he has declined to sign in,
 * this goes back one more page instead of opening the login again. Returns whether that was the case.
 */
function leadOn(asked: Asked) {
  if (!hasDeclined(asked)) return false
  const page = topPage.value
  if (!page || page.key !== asked.page) return true
  if (page.row.isTabBar || kept.has(page.key)) page.loss = '请登录'
  else void navigateBack().then(() => topPage.value && declined.add(topPage.value.key))
  return true
}

let ending = false

/**
 * Handles an expired login. Several requests are often refused at once; only the first one opens the login page.
 */
export function endLogin(text: string, asked: Asked) {
  if (ending || isAtLogin() || leadOn(asked)) return
  ending = true
  if (isSignedIn()) openPages.forEach(({ key }) => kept.add(key))
  storage.set('TokenEnded', true)
  notice(text)
  void disconnect()
  setTimeout(async () => {
    await openLogin()
    ending = false
  }, 500)
}
