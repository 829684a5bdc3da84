import type { ChatClient, ChatEvents, ChatLogin } from './chatClient'
import { origin } from './origin'
import { PhoneError } from './phoneError'

const APP_ID = Number(import.meta.env.VITE_CHAT_APP_ID || 0)

/** With an application id the chat runs on the cloud service, without one on the local services. */
export async function createChat(events: ChatEvents): Promise<ChatClient> {
  return APP_ID ? (await import('./cloudChat')).createCloudChat(APP_ID, events) : createLocalChat(events)
}

const PATIENCE = 15000
/** Between a broken line and the next one. */
const PAUSE = 1000

function createLocalChat(events: ChatEvents): ChatClient {
  let line: WebSocket | undefined
  /** Who is logged in, also while the line is broken. */
  let identity: ChatLogin | undefined
  let calls = 0
  const waiting = new Map<number, { resolve: (value: any) => void; reject: (error: Error) => void }>()

  function call<T>(action: string, fields: object = {}): Promise<T> {
    return new Promise((resolve, reject) => {
      if (line?.readyState !== WebSocket.OPEN) return reject(new PhoneError('unavailable'))
      const own = ++calls
      waiting.set(own, { resolve, reject })
      setTimeout(() => waiting.delete(own) && reject(new Error('no answer in time')), PATIENCE)
      line.send(JSON.stringify({ call: own, action, ...fields }))
    })
  }

  function hangUp() {
    const old = line
    line = undefined
    old?.close()
    waiting.forEach(({ reject }) => reject(new Error('chat was closed')))
    waiting.clear()
  }

  async function connect(who: ChatLogin) {
    hangUp()
    const own = (line = new WebSocket(`${origin.replace(/^http/, 'ws')}/chat`))
    await new Promise<void>((resolve, reject) => {
      own.onopen = () => resolve()
      own.onerror = own.onclose = () => {
        if (own === line) hangUp()
        reject(new Error('chat cannot be reached'))
      }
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
      connectAgain()
    }
    await call('login', who)
    identity = who
    events.ready()
  }
  const connectAgain = () => setTimeout(() => identity && !line && connect(identity).catch(connectAgain), PAUSE)

  return {
    login: connect,
    async logout() {
      identity = undefined
      hangUp()
    },
    conversations: () => call('conversations'),
    deleteConversation: conversationID => call('delete', { conversationID }),
    messages: (conversationID, count, before) => call('messages', { conversationID, count, before }),
    send: (to, text) => call('send', { to, text }),
    markRead: conversationID => call('read', { conversationID }),
  }
}
