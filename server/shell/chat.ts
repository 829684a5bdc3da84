import { randomUUID } from 'node:crypto'
import type { WebSocket } from 'ws'
import { accounts } from '../core/accounts.ts'
import { now } from '../core/clock.ts'

interface Message {
  ID: string
  from: string
  to: string
  time: number
  text: string
}

/** The messages between two people. */
interface Chat {
  people: string[]
  messages: Message[]
  /** How many of the messages each of them has seen, and how many he has deleted. */
  seen: Record<string, number>
  deleted: Record<string, number>
}

const chats = new Map<string, Chat>()
/** Open sockets by chat id; a user may be signed in on several phones. */
const sockets = new Map<string, Set<WebSocket>>()
/** Automatic replies by chat id, such as those of a shop's customer service. */
const robots = new Map<string, (text: string, from: string) => string>()
export const addRobot = (id: string, reply: (text: string, from: string) => string) => void robots.set(id, reply)

function chatOf(...people: [string, string]) {
  const key = people.sort().join('/')
  if (!chats.has(key)) chats.set(key, { people, messages: [], seen: {}, deleted: {} })
  return chats.get(key)!
}

const seenBy = (message: Message, me: string) => {
  const conversationID = `C2C${message.from === me ? message.to : message.from}`
  return { ...message, conversationID }
}

const conversations = (me: string) =>
  [...chats.values()]
    .filter(({ people, messages, deleted }) => people.includes(me) && messages.length > (deleted[me] ?? 0))
    .map(({ people, messages, seen }) => {
      const userID = people.find(id => id !== me) ?? me
      const { text, time } = messages.at(-1)!
      const unreadCount = messages.slice(seen[me] ?? 0).filter(({ to }) => to === me).length
      return { conversationID: `C2C${userID}`, userID, unreadCount, lastMessage: { text, time } }
    })
    .sort((a, b) => b.lastMessage.time - a.lastMessage.time)

function tell(person: string, event: string, data: unknown, but?: WebSocket) {
  for (const socket of sockets.get(person) ?? []) if (socket !== but) socket.send(JSON.stringify({ event, data }))
}
const tellConversations = (me: string) => tell(me, 'conversations', conversations(me))

/** Stores a message and sends it to its receiver. */
export function write(from: string, to: string, text: string, phone?: WebSocket) {
  const message: Message = { ID: randomUUID(), from, to, text, time: Math.floor(now() / 1000) }
  chatOf(from, to).messages.push(message)
  tell(to, 'received', [seenBy(message, to)])
  // his other phones
  tell(from, 'received', [seenBy(message, from)], phone)
  tellConversations(to)
  tellConversations(from)
  return message
}

/** The same, with an automatic reply a moment later where there is one. */
export function send(from: string, to: string, text: string, phone?: WebSocket) {
  if (!(robots.has(to) || accounts.some(account => account.UserSig === to)) || !text.trim())
    throw new Error('the message has nobody to go to')
  const message = write(from, to, text.slice(0, 12000), phone)
  const reply = robots.get(to)
  if (reply) setTimeout(() => write(to, from, reply(text, from)), 1200).unref()
  return message
}

/** Marks a chat as read. */
export function read(me: string, other: string) {
  const chat = chatOf(me, other)
  chat.seen[me] = chat.messages.length
  tellConversations(me)
}

/** A connection to the chat service. */
export function chatSocket(socket: WebSocket) {
  let me = ''
  const other = ({ conversationID }: { conversationID: string }) => String(conversationID).slice(3)

  const actions: Record<string, (call: any) => unknown> = {
    messages({ count, before, ...call }) {
      const { messages, deleted } = chatOf(me, other(call))
      const own = messages.slice(deleted[me] ?? 0)
      const end = before ? own.findIndex(message => message.ID === before) : own.length
      const start = Math.max(0, end - (Number(count) || 15))
      return { list: own.slice(start, end).map(message => seenBy(message, me)), next: start ? own[start].ID : '' }
    },
    conversations: () => conversations(me),
    send: ({ to, text }) => seenBy(send(me, to, String(text), socket), me),
    read: call => read(me, other(call)),
    delete(call) {
      const chat = chatOf(me, other(call))
      chat.deleted[me] = chat.seen[me] = chat.messages.length
      tellConversations(me)
    },
  }

  function login({ userID, userSig }: { userID: string; userSig: string }) {
    if (!accounts.some(account => account.UserSig === userID && account.IMSig === userSig))
      throw new Error('wrong signature')
    me = userID
    sockets.set(me, (sockets.get(me) ?? new Set()).add(socket))
    setTimeout(() => tellConversations(me))
  }

  socket.on('message', data => {
    let asked = 0
    try {
      const { call, action, ...fields } = JSON.parse(String(data))
      asked = call
      if (!me && action !== 'login') throw new Error('not signed in')
      const answer = action === 'login' ? login(fields) : actions[action](fields)
      socket.send(JSON.stringify({ call, data: answer ?? null }))
    } catch (error) {
      socket.send(JSON.stringify({ call: asked, error: (error as Error).message }))
    }
  })
  socket.on('close', () => sockets.get(me)?.delete(socket))
}
