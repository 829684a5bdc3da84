import { computed } from 'vue'
import { createChat } from '@/platform/chat'
import type { ChatClient, ChatEvents, ChatMessage, Conversation } from '@/platform/chatClient'
import { PhoneError } from '@/platform/phoneError'
import { inTime } from '@/platform/runtime'
import { storage } from '@/platform/storage'
import { Lost } from '../api/errors'
import { topPage } from '../page/navigation'
import { personal } from '../store/personal'
import { isBlocked } from './blocked'
import { chatIdentity } from './identity'

const all = personal<Conversation[]>(() => [])
/** The person's chats, the newest first. */
export const conversations = computed(() => all.value.filter(({ userID }) => !isBlocked({ UserSig: userID })))

type Listener = Partial<Pick<ChatEvents, 'ready' | 'received'>>
const listeners = new Set<Listener>()
/** Tells of each message that comes in, and whenever some may have been missed. Returns its own end. */
export function onChat(listener: Listener) {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** Tells the open chats of messages, also of the person's own once it is delivered. */
export const tellRooms = (messages: ChatMessage[]) => listeners.forEach(listener => listener.received?.(messages))

let client: Promise<ChatClient> | undefined
let isLoggedIn = false

/**
 * The one chat client of the app. It connects outward as soon as it exists, so it waits for its first use. Rejects as
 * 'unavailable' when it can't be loaded.
 */
export function chat() {
  client ??= createChat({
    ready() {
      void loadConversations().catch(() => {})
      listeners.forEach(listener => listener.ready?.())
    },
    received: tellRooms,
    conversations: list => void (all.value = list),
    ended: () => void (isLoggedIn = false),
  }).catch(error => {
    client = undefined
    throw new PhoneError('unavailable', String(error))
  })
  return client
}

// Logins and logouts run one after another, so that a late logout never ends the login after it.
let turn: Promise<unknown> = Promise.resolve()
const inTurn = (step: () => Promise<void>) => (turn = turn.then(step, step)) as Promise<void>

const logIn = () =>
  inTurn(async () => {
    const { userId, userSig } = chatIdentity()
    if (isLoggedIn) return
    if (!userId || !userSig || storage.get('TokenEnded')) throw new Error('nobody to log in')
    await (await chat()).login({ userID: userId, userSig })
    isLoggedIn = true
  })

/** Nobody waits longer for the chat. What it still does later counts all the same. */
const PATIENCE = 10000

/** Logs the stored identity in. Resolves whether it is logged in; a failed login is tried again by the next page. */
export const logInToChat = () =>
  inTime(logIn(), PATIENCE).then(
    () => true,
    () => false,
  )

export function logOutOfChat() {
  all.value = []
  return inTurn(async () => {
    if (!isLoggedIn) return
    isLoggedIn = false
    await (await chat()).logout()
  }).catch(() => {})
}

/** Asks the chat for something, logged in. Ends with a `Lost` when it can't be reached. */
export async function askChat<Answer>(ask: (client: ChatClient) => Promise<Answer>): Promise<Answer> {
  const page = topPage.value?.key
  try {
    await inTime(logIn(), PATIENCE)
    return await inTime(chat().then(ask), PATIENCE)
  } catch {
    throw new Lost('消息暂时连接不上，请重试', page)
  }
}

/** Asks for the list of chats; afterwards the service tells of each change by itself. */
export async function loadConversations() {
  all.value = await askChat(client => client.conversations())
}
