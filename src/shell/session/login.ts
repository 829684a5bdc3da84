import { storage } from '@/platform/storage'
import { chatIdentity, logInToChat, saveChatIdentity } from '../chat'
import { notice } from '../dialogs'
import { forgetPages, redirectTo } from '../navigation'
import { forgetDoubts } from '../once'
import { $request } from '../request'
import { socket } from '../socket'
import { useAppStore } from '../store/appStore'
import { useTrip, useTrips } from '../store/riderSession'
import { checkForUpdate } from '../update'
import { disconnect } from './session'

export interface LoginAnswer {
  Token: string
  /** The id in the chat service, despite its name, and the signature that logs it in. */
  UserSig?: string
  IMSig?: string
  /** 1: go on to the web page `MoviesUrl`. */
  ActionType?: number
  MoviesUrl?: string
}

export interface UserInformation {
  UserId: number | string
  UserName: string
  UserPicture: string
  UserPhone: string
  [field: string]: any
}

/** Everything on this phone that belongs to one person. */
const PERSONAL_KEYS = [
  ...['userInfo', 'userTIMInfo', 'userId', 'userIds', 'phone', 'myData', 'taking_url'],
  ...['address', 'cardInfo', 'historyList', 'shop_history', 'shop_history2', 'isdiscounts'],
]

function forgetLastUser() {
  if (storage.get('Token')) forgetPages()
  storage.remove(...PERSONAL_KEYS)
  forgetDoubts()
  useTrips().removeUser()
  useTrip().removeUser()
  useAppStore().forgetUser()
}

/** Where a login happens decides what it leaves to the page under it. */
type Place = 'page' | 'popup' | 'profile'

/** Turns the answer of a successful login into the signed-in state. The chat and the rest follow by themselves. */
export function openSession(answer: LoginAnswer, place: Place) {
  const store = useAppStore()
  const loggedOut = disconnect()
  if (!answer.UserSig || answer.UserSig !== chatIdentity().userId) forgetLastUser()

  storage.set('Token', answer.Token)
  storage.remove('TokenEnded')
  storage.set('isDynamic', 1)
  if (place !== 'profile') storage.set('isCheck', true)
  if (place !== 'popup') storage.set('ispromoCode', 1)
  notice('登录成功', 'success')
  if (place === 'profile') store.delForm()

  if (answer.UserSig && answer.IMSig) {
    saveChatIdentity({ userId: answer.UserSig, userSig: answer.IMSig })
    void loggedOut.then(logInToChat)
  }
  void completeSession()
  if (place !== 'popup') void checkForUpdate()
}

/**
 * Stores id, name, picture and phone of the user, and opens the socket, whose heartbeats name him. Nobody waits for
 * it: the home tab tries again as long as the id is missing.
 */
export async function completeSession() {
  const answer = await $request<UserInformation | null>({ url: 'User/GetUserInformation', showLoading: false }).catch(
    () => undefined,
  )
  const user = answer?.Data
  if (!user) return
  saveChatIdentity({ ...chatIdentity(), user: user.UserName, img: user.UserPicture })
  storage.set('phone', user.UserPhone)
  storage.set('userId', user.UserId)
  socket()
}

/** What belongs to the phone, or was agreed to on it once, stays when its user goes. */
const DEVICE_KEYS = ['ClientUserIp', 'VersionNumber', 'GeTuiCid', 'MobilePhoneModel', 'MobileSystemModel']
const AGREED_KEYS = ['isThird', 'privacyAgreed']

/** Ends the login on the user's own wish: the phone keeps what belongs to it and forgets the person. */
export async function closeSession() {
  void disconnect()
  forgetLastUser()
  const device = DEVICE_KEYS.map(key => [key, storage.get(key)] as const)
  const agreed = AGREED_KEYS.filter(key => storage.get(key))
  const blocked = storage.get('blockedPeers') || undefined
  storage.clear()
  storage.set('blockedPeers', blocked)
  for (const [key, value] of device) storage.set(key, value)
  for (const key of ['launchFlag', 'isCheck', 'serveFlag', ...agreed]) storage.set(key, true)
  await redirectTo('pages/login/login')
}
