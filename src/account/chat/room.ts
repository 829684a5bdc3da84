import { computed, onScopeDispose, type ShallowRef, shallowRef } from 'vue'
import type { ChatMessage } from '@/platform/chatClient'
import { PhoneError } from '@/platform/phoneError'
import { isInFront } from '@/platform/runtime'
import { call, quietCall } from '@/shell/api/call'
import { usePage } from '@/shell/page/page'
import { isBlocked, unblock } from '@/shell/session/blocked'
import { askChat, chat, logInToChat, onChat, tellRooms } from '@/shell/session/chat'
import { chatIdentity } from '@/shell/session/identity'
import type { ChatPeer } from '@/shell/session/openChat'
import { personal } from '@/shell/store/personal'
import { useHistory } from './history'

const COUNT = 15
let sent = 0
/** What hasn't arrived yet, by chat: the sender finds it there when he is back. */
const unsent = personal(() => new Map<string, ShallowRef<ChatMessage[]>>())
/** Those that went out without a response: only the history tells whether they have arrived. */
const inDoubt = new Set<string>()

/**
 * The chat with one person or shop: its history, new messages and sending. `hasEnoughAbove` tells whether there are
 * enough messages above the visible ones.
 */
export function useRoom(peer: ChatPeer, isDirect: boolean, hasEnoughAbove: () => Promise<boolean>) {
  const { onShow, onHide, isOnTop } = usePage()
  const conversationID = `C2C${peer.userId}`
  const own = chatIdentity()
  const person = { UserSig: peer.userId, UserId: peer.ChatUserId }

  const isPeerBlocked = computed(() => isBlocked(person))

  const pending = unsent.value.get(conversationID) ?? shallowRef<ChatMessage[]>([])
  unsent.value.set(conversationID, pending)
  const history = useHistory({
    pending,
    async ask(before) {
      const page = await askChat(client => client.messages(conversationID, COUNT, before))
      // a fling leaps in Chromium when the list grows between two frames
      if (before && isOnTop()) await new Promise(requestAnimationFrame)
      return page
    },
    // messages of a blocked peer aren't shown, so they would never fill the screen
    isFull: async () => isPeerBlocked.value || hasEnoughAbove(),
  })
  const end = onChat({
    ready: () => void history.refresh(),
    received(messages) {
      const ours = messages.filter(message => message.conversationID === conversationID)
      if (!ours.length) return
      history.receive(ours)
      // he reads them as they come
      if (isOnTop() && isInFront()) void markRead().catch(() => {})
    },
  })
  onScopeDispose(end)

  /** Unknown kinds of messages have no text. */
  const shown = computed(() =>
    history.messages.value.filter(({ from, text }) => text && (from === own.userId || !isPeerBlocked.value)),
  )

  const markRead = async () => (await chat()).markRead(conversationID)
  onShow(async () => {
    await history.refresh()
    await markRead().catch(() => {})
  })
  onHide(() => void markRead().catch(() => {}))

  /** Tells the server of the first message to a person that the user writes to from his card. */
  function tellServer() {
    if (!isDirect) return
    isDirect = false
    void call('IM/DirectMessages', { friendId: peer.ChatUserId }).catch(() => {})
  }

  async function deliver(ID: string, text: string) {
    try {
      const message = await (await chat()).send(peer.userId, text)
      history.drop(ID)
      tellRooms([message])
    } catch (error) {
      const isOut = !(error instanceof PhoneError && error.reason === 'unavailable')
      if (isOut) inDoubt.add(ID)
      const isTaken = !isOut && (await sendOverServer(text))
      history.setState(ID, isTaken ? undefined : 'failed')
    }
  }

  /** Sends the message by the app API when the chat service can't be reached. */
  async function sendOverServer(msg: string) {
    const isTaken = await quietCall('IM/SendMsgText', { receiveUserID: peer.userId, msg }).then(
      () => true,
      () => false,
    )
    void logInToChat()
    return isTaken
  }

  function send(text: string) {
    if (isPeerBlocked.value) {
      unblock(person)
      void history.fill()
    }
    tellServer()
    const ID = `own-${++sent}`
    const time = Math.floor(Date.now() / 1000)
    history.add({ ID, conversationID, from: own.userId!, to: peer.userId, text, time, state: 'sending' })
    return deliver(ID, text)
  }
  async function sendAgain(ID: string) {
    history.setState(ID, 'sending')
    if (inDoubt.has(ID)) {
      await history.refresh()
      if (history.status.value === 'failed') return history.setState(ID, 'failed')
    }
    const own = history.messages.value.find(message => message.ID === ID)
    if (own) await deliver(ID, own.text)
  }

  return { shown, own, isPeerBlocked, status: history.status, fill: history.fill, send, sendAgain }
}
