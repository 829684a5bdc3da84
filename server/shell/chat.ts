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

/** What two people have written to each other. */
interface Chat {
  people: string[]
  messages: Message[]
  /** How many of the messages each of them has seen, and how many he has deleted. */
  seen: Record<string, number>
  deleted: Record<string, number>
}

const chats = new Map<string, Chat>()
/** Open lines of each person; the same person may be signed in twice. */
const lines = new Map<string, Set<WebSocket>>()
/** Chat ids that answer by themselves, such as the customer service of a shop. */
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

function tell(person: string, event: string, data: unknown) {
  for (const line of lines.get(person) ?? []) line.send(JSON.stringify({ event, data }))
}
const tellConversations = (me: string) => tell(me, 'conversations', conversations(me))

/** Somebody writes to somebody else. */
export function write(from: string, to: string, text: string) {
  const message: Message = { ID: randomUUID(), from, to, text, time: Math.floor(now() / 1000) }
  chatOf(from, to).messages.push(message)
  tell(to, 'received', [seenBy(message, to)])
  tellConversations(to)
  tellConversations(from)
  return message
}

/** As above; who answers by himself does so after a moment. */
export function send(from: string, to: string, text: string) {
  if (!(robots.has(to) || accounts.some(account => account.UserSig === to)) || !text.trim())
    throw new Error('the message has nobody to go to')
  const message = write(from, to, text.slice(0, 12000))
  const reply = robots.get(to)
  if (reply) setTimeout(() => write(to, from, reply(text, from)), 1200).unref()
  return message
}

/** Marks what somebody has read of a chat. */
export function read(me: string, other: string) {
  const chat = chatOf(me, other)
  chat.seen[me] = chat.messages.length
  tellConversations(me)
}

/** One signed-in line of the chat service. */
export function chatSocket(line: WebSocket) {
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
    send: ({ to, text }) => seenBy(send(me, to, String(text)), me),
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
    lines.set(me, (lines.get(me) ?? new Set()).add(line))
    setTimeout(() => tellConversations(me))
  }

  line.on('message', data => {
    let asked = 0
    try {
      const { call, action, ...fields } = JSON.parse(String(data))
      asked = call
      if (!me && action !== 'login') throw new Error('not signed in')
      const answer = action === 'login' ? login(fields) : actions[action](fields)
      line.send(JSON.stringify({ call, data: answer ?? null }))
    } catch (error) {
      line.send(JSON.stringify({ call: asked, error: (error as Error).message }))
    }
  })
  line.on('close', () => lines.get(me)?.delete(line))
}
