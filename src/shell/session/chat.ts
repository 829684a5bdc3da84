import { createChat } from '@/platform/chat'
import type { ChatClient, Conversation } from '@/platform/chatClient'
import { storage } from '@/platform/storage'
import { useAppStore, type ChatUserInfo } from '../store/appStore'
import { setChatBadge } from '../page/tabBar'

let client: Promise<ChatClient> | undefined
/** Unread chats of the last list. The counts of the socket come and go without them. */
let unread = 0
export const unreadChats = () => unread

function takeConversations(all: Conversation[]) {
  const store = useAppStore()
  const list = all.filter(({ userID }) => !isBlocked(userID))
  store.updateConversationList(list)
  unread = list.reduce((sum, conversation) => sum + conversation.unreadCount, 0)
  const { SumCount } = store.messageNum
  const allCount = SumCount === undefined ? 0 : SumCount + unread
  store.setmessageNum({ ...store.messageNum, IMCount: unread, allCount })
  setChatBadge(allCount)
}
/** Asks for the list of chats; afterwards the service tells of each change by itself. */
export const loadConversations = async () => takeConversations(await (await chat()).conversations())

/** The one chat client of the app. It connects outward as soon as it exists, so it waits for its first use. */
export function chat(): Promise<ChatClient> {
  const store = useAppStore()
  return (client ??= createChat({
    ready: () => store.toggleIsSDKReady(true),
    received: messages => store.pushCurrentMessageList(messages.filter(({ from }) => !isBlocked(from))),
    conversations: takeConversations,
    ended: () => store.reset(),
  }))
}

/** The signed-in user's own record, empty when there is none. */
export function chatIdentity(): Partial<ChatUserInfo> {
  const stored = storage.get<string | ChatUserInfo>('userInfo')
  try {
    return typeof stored === 'string' ? JSON.parse(stored) : stored
  } catch {
    return {}
  }
}

export function saveChatIdentity(identity: Partial<ChatUserInfo>) {
  const text = JSON.stringify(identity)
  storage.set('userInfo', text)
  storage.set('userTIMInfo', text)
}

/** Whom each user of this phone wants to hear nothing of any more, by the ids of the chat service. */
const blocked = () => storage.get<Record<string, string[]>>('blockedPeers') || {}
const blockedByMe = () => blocked()[chatIdentity().userId ?? ''] ?? []
const isBlocked = (id: string) => blockedByMe().includes(id)

/** From now on no message of a person is shown, and the chat with him is gone. */
export async function block(id: string) {
  storage.set('blockedPeers', { ...blocked(), [chatIdentity().userId!]: [...new Set([...blockedByMe(), id])] })
  takeConversations(useAppStore().conversationList)
  await (await chat()).deleteConversation(`C2C${id}`).catch(() => {})
}

// Logins and logouts run one after another, so that a late logout never ends the login after it.
let turn: Promise<unknown> = Promise.resolve()
const inTurn = (step: () => Promise<void>) => (turn = turn.then(step, step))

/** Logs the stored identity in. Resolves whether it is logged in; a failed login is tried again by the next page. */
export async function logInToChat(): Promise<boolean> {
  const store = useAppStore()
  await inTurn(async () => {
    const { userId, userSig } = chatIdentity()
    if (store.isLogin || !userId || !userSig || storage.get('TokenEnded')) return
    await (await chat()).login({ userID: userId, userSig })
    store.toggleIsLogin(true)
  }).catch(() => {})
  return store.isLogin
}

export async function logOutOfChat() {
  const store = useAppStore()
  const wasLoggedIn = store.isLogin
  store.reset()
  unread = 0
  await inTurn(async () => {
    if (wasLoggedIn || store.isLogin) await (await chat()).logout()
    store.reset()
  }).catch(() => {})
}
