import { computed, onScopeDispose } from 'vue'
import { PhoneError } from '@/platform/standIn'
import { call } from '@/shell/api/call'
import { isLost } from '@/shell/api/errors'
import { usePage } from '@/shell/page/page'
import { isBlocked, unblock } from '@/shell/session/blocked'
import { askChat, chat, logInToChat, onChat } from '@/shell/session/chat'
import { chatIdentity } from '@/shell/session/identity'
import type { ChatPeer } from '@/shell/session/openChat'
import { blocksOf, showTimes, type Block } from './messages'
import { useStretch } from './stretch'

const COUNT = 15
let sent = 0

/**
 * The conversation with one person or shop: its history, what comes in, and what is sent. `hasEnoughAbove` tells whether
 * the person sees the beginning of what is there.
 */
export function useRoom(peer: ChatPeer, isDirect: boolean, hasEnoughAbove: () => Promise<boolean>) {
  const { onShow, onHide } = usePage()
  const conversationID = `C2C${peer.userId}`
  const own = chatIdentity()
  const person = { UserSig: peer.userId, UserId: peer.ChatUserId }

  const isPeerBlocked = computed(() => isBlocked(person))

  const stretch = useStretch({
    ask: before => askChat(client => client.messages(conversationID, COUNT, before)),
    // what he has written since isn't shown, and would never fill the room
    isFull: async () => isPeerBlocked.value || hasEnoughAbove(),
  })
  const end = onChat({
    ready: () => void stretch.renew(),
    received(messages) {
      const ours = messages.filter(message => message.conversationID === conversationID)
      if (ours.length) stretch.hear(ours)
    },
  })
  onScopeDispose(end)

  /** Kinds of messages that the app doesn't know have no text. */
  const shown = computed(() =>
    stretch.messages.value.filter(({ from, text }) => text && (from === own.userId || !isPeerBlocked.value)),
  )
  const starts = new Set<string>()
  let drawn = new Map<string, Block>()
  const blocks = computed(() => {
    const all = blocksOf(showTimes(shown.value), starts).map(block => {
      const old = drawn.get(block.key)
      return old?.look === block.look ? old : block
    })
    drawn = new Map(all.map(block => [block.key, block]))
    return all
  })

  const markRead = async () => (await chat()).markRead(conversationID)
  onShow(async () => {
    await stretch.renew()
    await markRead().catch(() => {})
  })
  onHide(() => void markRead().catch(() => {}))

  /** The first message to somebody who was written to from his card makes him known as such. */
  function tellServer() {
    if (!isDirect) return
    isDirect = false
    void call('IM/DirectMessages', { friendId: peer.ChatUserId }).catch(() => {})
  }

  async function deliver(ID: string, text: string) {
    try {
      stretch.deliver(ID, await (await chat()).send(peer.userId, text))
    } catch (error) {
      const isTaken = error instanceof PhoneError && error.reason === 'unavailable' && (await sendOverServer(text))
      stretch.mark(ID, isTaken ? undefined : 'failed')
    }
  }

  /** The server takes the message when the chat can't be reached. */
  async function sendOverServer(msg: string) {
    const sent = call('IM/SendMsgText', { receiveUserID: peer.userId, msg }, { showLoading: false })
    const isTaken = await sent.then(
      () => true,
      error => {
        if (!isLost(error)) throw error
        return false
      },
    )
    void logInToChat()
    return isTaken
  }

  function send(text: string) {
    if (isPeerBlocked.value) {
      unblock(person)
      void stretch.fill()
    }
    tellServer()
    const ID = `own-${++sent}`
    const time = Math.floor(Date.now() / 1000)
    stretch.write({ ID, conversationID, from: own.userId!, to: peer.userId, text, time, state: 'sending' })
    return deliver(ID, text)
  }
  function sendAgain(ID: string) {
    stretch.mark(ID, 'sending')
    return deliver(ID, stretch.messages.value.find(message => message.ID === ID)!.text)
  }

  return { shown, blocks, own, isPeerBlocked, status: stretch.status, fill: stretch.fill, send, sendAgain }
}
