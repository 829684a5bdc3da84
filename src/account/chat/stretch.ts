import { ref, shallowRef } from 'vue'
import type { ChatMessage } from '@/platform/chatClient'
import { isLost } from '@/shell/api/errors'

interface Surroundings {
  /** The newest page of the chat, or the one before an id, and the id for the page before that ('' for none). */
  ask: (before?: string) => Promise<{ list: ChatMessage[]; next: string }>
  /** Lies enough above what the person reads? */
  isFull: () => Promise<boolean>
}

const unique = (messages: ChatMessage[]) => [...new Map(messages.map(message => [message.ID, message])).values()]
const idsOf = (messages: ChatMessage[]) => new Set(messages.map(({ ID }) => ID))

/**
 * What the phone has of a chat: one stretch of messages without a hole, up to now, and at its end what the person has
 * written and nobody has got yet. It loads until it is full or at the beginning, whatever has come in between.
 */
export function useStretch({ ask, isFull }: Surroundings) {
  const messages = shallowRef<ChatMessage[]>([])
  const status = ref<'' | 'loading' | 'failed'>('')

  let history: ChatMessage[] = []
  /** Asks for the messages before the history. */
  let next = ''
  /** Does the history reach up to now? What comes in waits until it does. */
  let isCurrent = false
  let heard: ChatMessage[] = []
  let written: ChatMessage[] = []

  function show() {
    if (isCurrent) {
      history = unique([...history, ...heard])
      heard = []
    }
    const arrived = idsOf(history)
    written = written.filter(({ ID }) => !arrived.has(ID))
    messages.value = [...history, ...written]
  }

  async function loadOlder() {
    const page = await ask(next)
    history = unique([...page.list, ...history])
    next = page.next
    show()
  }

  /** Asks from the newest message back to those that are known. */
  async function catchUp() {
    const known = idsOf(history)
    const taken = written.filter(({ state }) => !state)
    let fresh: ChatMessage[] = []
    let before = ''
    do {
      const page = await ask(before || undefined)
      fresh = unique([...page.list, ...fresh])
      before = page.next
    } while (before && known.size && !fresh.some(({ ID }) => known.has(ID)))

    written = written.filter(message => !taken.includes(message))
    if (known.size) forgetArrived(fresh.filter(({ ID }) => !known.has(ID)))
    const start = history.findIndex(({ ID }) => ID === fresh[0]?.ID)
    if (start < 0) next = before
    history = [...history.slice(0, Math.max(start, 0)), ...fresh]
    isCurrent = true
    show()
  }

  /** A message whose answer got lost comes back under an id that nobody here knows. */
  function forgetArrived(fresh: ChatMessage[]) {
    const ids = idsOf(written)
    for (const { ID, from, text } of fresh) {
      if (ids.has(ID)) continue
      const own = written.findIndex(message => message.state && message.from === from && message.text === text)
      if (own >= 0) written.splice(own, 1)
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
      if (!isLost(error)) throw error
    }
  }
  let loading: Promise<void> | undefined
  const fill = () => (loading ??= load().finally(() => (loading = undefined)))

  return {
    messages,
    status,
    fill,
    /** Messages may have been missed. */
    renew() {
      isCurrent = false
      return fill()
    },
    /** Messages have come in. */
    hear(list: ChatMessage[]) {
      heard.push(...list)
      show()
      if (!isCurrent) void fill()
    },
    /** The person has written a message. */
    write(message: ChatMessage) {
      written.push(message)
      show()
    },
    /** What has become of it: it is under way, has failed, or somebody took it who doesn't know its new id. */
    mark(ID: string, state: ChatMessage['state']) {
      written = written.map(message => (message.ID === ID ? { ...message, state } : message))
      show()
    },
    /** The chat has it, under an id of its own. */
    deliver(ID: string, message: ChatMessage) {
      written = written.map(own => (own.ID === ID ? message : own))
      this.hear([message])
    },
  }
}
