import { type Ref, ref, shallowRef, watch } from 'vue'
import type { ChatMessage } from '@/platform/chatClient'
import { Failed } from '@/shell/api/errors'

interface Options {
  /** The newest page of the chat, or the one before an id, and the id for the page before that ('' for none). */
  ask: (before?: string) => Promise<{ list: ChatMessage[]; next: string }>
  /** Is there enough above what the user reads? */
  isFull: () => Promise<boolean>
  /** The user's own messages that aren't delivered yet. They outlive the page. */
  pending?: Ref<ChatMessage[]>
}

const unique = (messages: ChatMessage[]) => [...new Map(messages.map(message => [message.ID, message])).values()]
const idsOf = (messages: ChatMessage[]) => new Set(messages.map(({ ID }) => ID))

/** By how many seconds the phone's clock may be ahead. */
const LATE = 60

/**
 * The loaded messages of a chat, without gaps up to the newest, followed by the user's own messages that aren't
 * delivered yet. Loads pages until `isFull` or the beginning of the chat.
 */
export function useHistory({ ask, isFull, pending = shallowRef([]) }: Options) {
  const messages = shallowRef<ChatMessage[]>([])
  const status = ref<'' | 'loading' | 'failed'>('')

  let history: ChatMessage[] = []
  /** The id to load the page before the history with, '' at the beginning. */
  let next = ''
  /** Does the history include the newest message? Received ones wait until it does. */
  let isCurrent = false
  let received: ChatMessage[] = []

  function show() {
    if (isCurrent) {
      history = unique([...history, ...received])
      received = []
    }
    messages.value = [...history, ...pending.value]
  }
  // an earlier visit may still be sending
  watch(pending, show, { flush: 'sync' })

  async function loadOlder() {
    const page = await ask(next)
    history = unique([...page.list, ...history])
    next = page.next
    show()
  }

  /** Loads the newest page. The history goes on with it, or begins anew where more was missed. */
  async function catchUp() {
    const known = idsOf(history)
    const taken = pending.value.filter(({ state }) => !state)
    const page = await ask()
    if (taken.length) pending.value = pending.value.filter(message => !taken.includes(message))
    forgetArrived(page.list.filter(({ ID }) => !known.has(ID)))
    const start = history.findIndex(({ ID }) => ID === page.list[0]?.ID)
    if (start < 0) next = page.next
    history = [...history.slice(0, Math.max(start, 0)), ...page.list]
    isCurrent = true
    show()
  }

  /** A message whose response got lost arrives under an id that the app doesn't know. */
  function forgetArrived(fresh: ChatMessage[]) {
    for (const { from, text, time } of fresh) {
      const isOwn = (own: ChatMessage) => own.state && own.from === from && own.text === text && time > own.time - LATE
      const own = pending.value.find(isOwn)
      if (own) pending.value = pending.value.filter(message => message !== own)
    }
  }

  async function load() {
    try {
      while (!isCurrent || (next && !(await isFull()))) {
        status.value = 'loading'
        await (isCurrent ? loadOlder() : catchUp())
      }
      status.value = ''
    } catch (error) {
      status.value = 'failed'
      if (!(error instanceof Failed)) throw error
    }
  }
  let loading: Promise<void> | undefined
  const fill = () => (loading ??= load().finally(() => (loading = undefined)))

  return {
    messages,
    status,
    fill,
    /** Loads what may have been missed. */
    refresh() {
      isCurrent = false
      return fill()
    },
    receive(list: ChatMessage[]) {
      received.push(...list)
      show()
      if (!isCurrent) void fill()
    },
    /** Shows a message of the user's own that is being sent. */
    add(message: ChatMessage) {
      pending.value = [...pending.value, message]
    },
    /** 'sending', 'failed', or undefined when it was sent but its new id is unknown. */
    setState(ID: string, state: ChatMessage['state']) {
      pending.value = pending.value.map(message => (message.ID === ID ? { ...message, state } : message))
    },
    /** Forgets an own message that is delivered, and comes back like any other under its new id. */
    drop(ID: string) {
      pending.value = pending.value.filter(own => own.ID !== ID)
    },
  }
}
