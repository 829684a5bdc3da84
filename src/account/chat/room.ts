import { computed, watch } from 'vue'
import type { ChatMessage } from '@/platform/chatClient'
import { PhoneError } from '@/platform/standIn'
import { chat, chatIdentity, logInToChat } from '@/shell/session/chat'
import { isLost } from '@/shell/api/errors'
import { usePage } from '@/shell/page/page'
import { $request } from '@/shell/api/request'
import { useAppStore, type ChatUserInfo } from '@/shell/store/appStore'
import { blocksOf, showTimes, type Block } from './messages'

const COUNT = 15
let sent = 0

/** The conversation with one person or shop: its history, what arrives, and what is sent. */
export function useRoom(peer: ChatUserInfo, isDirect: boolean) {
  const store = useAppStore()
  const { onShow, onHide } = usePage()
  const conversationID = `C2C${peer.userId}`
  const own = chatIdentity()
  const starts = new Set<string>()
  let drawn = new Map<string, Block>()
  const blocks = computed(() => {
    const all = blocksOf(showTimes(store.currentMessageList), starts).map(block => {
      const old = drawn.get(block.key)
      return old?.look === block.look ? old : block
    })
    drawn = new Map(all.map(block => [block.key, block]))
    return all
  })

  /** Asks for the messages before this one, '' for none. */
  let nextReqMessageID = ''
  let loading: Promise<void> | undefined
  /** Another room may have been opened over this one. */
  let active: object

  const ask = async (before?: string) => (await chat()).messages(conversationID, COUNT, before)

  async function loadNewest() {
    await logInToChat()
    const { list, next } = await ask()
    if (!store.currentMessageList.length) nextReqMessageID = next
    // what the server took in place of the chat comes back under another id
    const isKnown = ({ from, text }: ChatMessage) => from === own.userId && list.some(message => message.text === text)
    store.dropMessages(message => message.ID.startsWith('own-') && !message.state && isKnown(message))
    store.pushCurrentMessageList(list)
    await markRead()
  }
  const load = () => (loading ??= loadNewest().finally(() => (loading = undefined)))

  /** One page of older messages at a time. Resolves false when there is none. */
  async function loadOlder() {
    if (loading || !nextReqMessageID) return false
    loading = ask(nextReqMessageID).then(({ list, next }) => {
      store.unshiftCurrentMessageList(list)
      nextReqMessageID = next
    })
    await loading.catch(() => {}).finally(() => (loading = undefined))
    return true
  }

  const markRead = async () => (await chat()).markRead(conversationID)

  onShow(async () => {
    if (active && active !== store.conversationActive) store.createConversationActive(peer)
    const isFirst = active !== store.conversationActive
    active = store.conversationActive
    // what was missed while nobody was signed in comes with the next login
    if (isFirst || !store.isLogin) await load().catch(() => {})
  })
  watch(
    () => store.isSDKReady,
    isReady => isReady && active === store.conversationActive && void load().catch(() => {}),
  )
  onHide(() => void markRead().catch(() => {}))

  /** The first message to somebody who was written to from his card makes him known as such. */
  function tellServer() {
    if (!isDirect) return
    isDirect = false
    const data = { friendId: peer.ChatUserId }
    void $request({ url: 'IM/DirectMessages', method: 'POST', data }).catch(() => {})
  }

  async function deliver(ID: string, text: string) {
    try {
      store.settleMessage(ID, await (await chat()).send(peer.userId, text))
    } catch (error) {
      const isSent = error instanceof PhoneError && error.reason === 'unavailable' && (await sendOverServer(text))
      store.settleMessage(ID, { state: isSent ? undefined : 'failed' })
    }
  }

  /** Without a line to the chat the server takes the message, and the next page signs in again. */
  async function sendOverServer(msg: string) {
    store.reset()
    const data = { receiveUserID: peer.userId, msg }
    const { ErrorCode } = await $request({ url: 'IM/SendMsgText', method: 'POST', data, showLoading: false }).catch(
      error => {
        if (isLost(error)) return { ErrorCode: 0 }
        throw error
      },
    )
    void logInToChat()
    return ErrorCode === 200
  }

  function send(text: string) {
    tellServer()
    const message = { ID: `own-${++sent}`, conversationID, from: own.userId!, to: peer.userId, text }
    store.pushCurrentMessageList({ ...message, time: Math.floor(Date.now() / 1000), state: 'sending' })
    return deliver(message.ID, text)
  }
  function sendAgain(ID: string) {
    const message = store.currentMessageList.find(message => message.ID === ID)!
    store.settleMessage(ID, { state: 'sending' })
    return deliver(ID, message.text)
  }

  return { blocks, own, loadOlder, send, sendAgain }
}
