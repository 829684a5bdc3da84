import { origin } from './runtime'

export interface ChatMessage {
  ID: string
  conversationID: string
  from: string
  to: string
  /** Seconds since 1970. */
  time: number
  text: string
}

export interface Conversation {
  conversationID: string
  unreadCount: number
  userID: string
  lastMessage?: { text: string; time: number }
}

/** What the app asks of an instant-messaging service. */
export interface ChatClient {
  login(identity: { userID: string; userSig: string }): Promise<void>
  logout(): Promise<void>
  conversations(): Promise<Conversation[]>
  deleteConversation(conversationID: string): Promise<void>
  /** A page of messages, oldest first, and the id that asks for the page before it ('' when there is none). */
  messages(conversationID: string, count: number, before?: string): Promise<{ list: ChatMessage[]; next: string }>
  send(to: string, text: string): Promise<ChatMessage>
  markRead(conversationID: string): Promise<void>
}

export interface ChatEvents {
  ready: () => void
  received: (messages: ChatMessage[]) => void
  conversations: (list: Conversation[]) => void
  /** The login has ended without a logout; it takes a new one. */
  ended: () => void
}

const APP_ID = Number(import.meta.env.VITE_CHAT_APP_ID || 0)

/** With an application id the chat runs on the cloud service, without one on the local services. */
export async function createChat(events: ChatEvents): Promise<ChatClient> {
  return APP_ID ? (await import('./cloudChat')).createCloudChat(APP_ID, events) : createLocalChat(events)
}

function createLocalChat(events: ChatEvents): ChatClient {
  let line: WebSocket | undefined
  let calls = 0
  const waiting = new Map<number, { resolve: (value: any) => void; reject: (error: Error) => void }>()

  function call<T>(action: string, fields: object = {}): Promise<T> {
    return new Promise((resolve, reject) => {
      if (line?.readyState !== WebSocket.OPEN) return reject(new Error('chat is not connected'))
      waiting.set(++calls, { resolve, reject })
      line.send(JSON.stringify({ call: calls, action, ...fields }))
    })
  }

  function hangUp() {
    const old = line
    line = undefined
    old?.close()
    waiting.forEach(({ reject }) => reject(new Error('chat was closed')))
    waiting.clear()
  }

  return {
    async login(identity) {
      hangUp()
      const own = (line = new WebSocket(`${origin.replace(/^http/, 'ws')}/chat`))
      await new Promise<void>((resolve, reject) => {
        own.onopen = () => resolve()
        own.onerror = () => reject(new Error('chat cannot be reached'))
      })
      own.onmessage = ({ data }) => {
        const message = JSON.parse(data)
        if (message.event) return events[message.event as 'received'](message.data)
        const asked = waiting.get(message.call)
        waiting.delete(message.call)
        if (message.error) asked?.reject(new Error(message.error))
        else asked?.resolve(message.data)
      }
      own.onclose = () => {
        if (own !== line) return
        hangUp()
        events.ended()
      }
      await call('login', identity)
      events.ready()
    },
    async logout() {
      hangUp()
    },
    conversations: () => call('conversations'),
    deleteConversation: conversationID => call('delete', { conversationID }),
    messages: (conversationID, count, before) => call('messages', { conversationID, count, before }),
    send: (to, text) => call('send', { to, text }),
    markRead: conversationID => call('read', { conversationID }),
  }
}
