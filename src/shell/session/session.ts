import { storage } from '@/platform/storage'
import { logOutOfChat } from '../chat'
import { notice } from '../dialogs'
import { navigateTo, topPage } from '../navigation'
import { closeSocket } from '../socket'
import { useAppStore } from '../store/appStore'

const LOGIN = 'pages/login/login'

/**
 * Is somebody signed in? The token stays stored after the server has ended it, since the next login tells
 * by it whether the same person came back; the mark beside it says that it is over.
 */
export const isSignedIn = () => !!storage.get('Token') && !storage.get<boolean>('TokenEnded')

const isAtLogin = () => topPage.value?.row.path === LOGIN

/** Opens the login page, once however often it is asked for. */
export const openLogin = async () => void (isAtLogin() || (await navigateTo(LOGIN)))

/** Tells the user to sign in and opens the login page a moment later. */
export function askToLogin(text = '请登录') {
  notice(text)
  setTimeout(openLogin, 1000)
}

/** Closes what runs in the name of the signed-in user. */
export function disconnect() {
  const store = useAppStore()
  if (store.isSocketOpen) closeSocket()
  store.setmessageNum({})
  return logOutOfChat()
}

let ending = false

/**
 * The server no longer knows the user. Several calls are often refused at once: the first one ends the
 * login and opens the login page, the others find it done.
 */
export function endLogin(text: string) {
  if (ending || isAtLogin()) return
  ending = true
  storage.set('TokenEnded', true)
  notice(text)
  void disconnect()
  setTimeout(async () => {
    await openLogin()
    ending = false
  }, 500)
}
