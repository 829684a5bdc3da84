import { randomUUID } from 'node:crypto'
import type { WebSocket } from 'ws'
import { accounts } from '../core/accounts.ts'

interface Message {
  ID: string
  from: string
  to: string
  time: number
  text: string
}

const messages: Message[] = []
/** Open lines of each person; the same person may be signed in twice. */
const lines = new Map<string, Set<WebSocket>>()
/** When somebody last read, or deleted, the chat with another person: "reader/other". */
const readAt = new Map<string, number>()
const deletedAt = new Map<string, number>()
/** Chat ids that answer by themselves, such as the customer service of a shop. */
const robots = new Map<string, (text: string) => string>()
export const addRobot = (id: string, reply: (text: string) => string) => void robots.set(id, reply)

const isPair = (message: Message, one: string, other: string) =>
  (message.from === one && message.to === other) || (message.from === other && message.to === one)

const seenBy = (message: Message, me: string) => {
  const conversationID = `C2C${message.from === me ? message.to : message.from}`
  return { ...message, conversationID }
}

const between = (me: string, other: string) =>
  messages.filter((message, index) => isPair(message, me, other) && index >= (deletedAt.get(`${me}/${other}`) ?? 0))

function conversations(me: string) {
  const others = new Set(messages.filter(m => m.from === me || m.to === me).map(m => (m.from === me ? m.to : m.from)))
  return [...others]
    .map(userID => ({ userID, list: between(me, userID) }))
    .filter(({ list }) => list.length)
    .map(({ userID, list }) => ({
      conversationID: `C2C${userID}`,
      userID,
      unreadCount: list.filter(m => m.to === me && messages.indexOf(m) >= (readAt.get(`${me}/${userID}`) ?? 0)).length,
      lastMessage: { text: list.at(-1)!.text, time: list.at(-1)!.time },
    }))
    .sort((a, b) => b.lastMessage.time - a.lastMessage.time)
}

function tell(person: string, event: string, data: unknown) {
  for (const line of lines.get(person) ?? []) line.send(JSON.stringify({ event, data }))
}

function send(from: string, to: string, text: string) {
  const message: Message = { ID: randomUUID(), from, to, text, time: Math.floor(Date.now() / 1000) }
  messages.push(message)
  tell(to, 'received', [seenBy(message, to)])
  tell(to, 'conversations', conversations(to))
  tell(from, 'conversations', conversations(from))
  const reply = robots.get(to)
  if (reply) setTimeout(() => send(to, from, reply(text)), 800)
  return seenBy(message, from)
}

const known = (id: string) => robots.has(id) || accounts.some(account => account.UserSig === id)

/** One signed-in line of the chat service. */
export function chatLine(line: WebSocket) {
  let me = ''

  const actions: Record<string, (call: any) => unknown> = {
    messages({ conversationID, count, before }) {
      const list = between(me, String(conversationID).slice(3))
      const end = before ? list.findIndex(message => message.ID === before) : list.length
      const start = Math.max(0, end - (Number(count) || 15))
      return { list: list.slice(start, end).map(message => seenBy(message, me)), next: start ? list[start].ID : '' }
    },
    conversations: () => conversations(me),
    send({ to, text }) {
      if (!known(to) || !String(text).trim()) throw new Error('the message has nobody to go to')
      return send(me, to, String(text).slice(0, 12000))
    },
    read({ conversationID }) {
      readAt.set(`${me}/${String(conversationID).slice(3)}`, messages.length)
      tell(me, 'conversations', conversations(me))
    },
    delete({ conversationID }) {
      deletedAt.set(`${me}/${String(conversationID).slice(3)}`, messages.length)
      tell(me, 'conversations', conversations(me))
    },
  }

  function login({ userID, userSig }: { userID: string; userSig: string }) {
    if (!accounts.some(account => account.UserSig === userID && account.IMSig === userSig))
      throw new Error('wrong signature')
    me = userID
    lines.set(me, (lines.get(me) ?? new Set()).add(line))
    setTimeout(() => tell(me, 'conversations', conversations(me)))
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
