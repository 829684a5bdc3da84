import { expect, test } from 'vitest'
import type { ChatMessage } from '@/platform/chatClient'
import { Lost } from '@/shell/api/errors'
import { useHistory } from './history'

const ME = 'me'
const message = (number: number | string, from = 'peer', text = `${number}`): ChatMessage => ({
  ID: `m${number}`,
  conversationID: 'C2Cpeer',
  from,
  to: from === ME ? 'peer' : ME,
  time: 0,
  text,
})
const count = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, index) => first + index)

/** A chat service with pages of 15, and a screen that `room` messages fill. */
function chat(last: number, room = 10) {
  const all = count(1, last).map(number => message(number))
  const server = { isBroken: false, asked: 0, hold: Promise.resolve() }
  async function ask(before?: string) {
    server.asked++
    if (server.isBroken) throw new Lost('offline')
    const end = before ? all.findIndex(({ ID }) => ID === before) : all.length
    const start = Math.max(0, end - 15)
    const page = { list: all.slice(start, end), next: start ? all[start].ID : '' }
    await server.hold
    return page
  }
  const history = useHistory({ ask, isFull: async () => history.messages.value.length >= room })
  const texts = () => history.messages.value.map(({ text }) => text)
  const write = (text: string) => history.add({ ...message(text, ME, text), ID: `own-${text}`, state: 'sending' })
  return { all, server, history, texts, write }
}
const numbers = (first: number, last: number) => count(first, last).map(String)

test('loads pages until the screen is full, and no more', async () => {
  const { server, history, texts } = chat(100, 40)
  await history.fill()
  expect(texts()).toEqual(numbers(56, 100))
  await history.fill()
  expect(server.asked).toBe(3)
})

test('what is written before the history has arrived stands after it, and older messages can be reached', async () => {
  const { history, texts, write } = chat(20, 1)
  const loading = history.fill()
  write('hello')
  await loading
  expect(texts()).toEqual([...numbers(6, 20), 'hello'])
  history.drop('own-hello')
  history.receive([message(21, ME, 'hello')])
  history.receive([message(22)])
  expect(texts()).toEqual([...numbers(6, 20), 'hello', '22'])
})

test('a first page that failed is loaded again by the user or by the next message', async () => {
  const { all, server, history, texts } = chat(3)
  server.isBroken = true
  await history.fill()
  expect([history.status.value, texts()]).toEqual(['failed', []])
  server.isBroken = false
  all.push(message(4))
  history.receive([message(4)])
  await history.fill()
  expect([history.status.value, texts()]).toEqual(['', numbers(1, 4)])
})

test('missed messages leave no gap, however many', async () => {
  const { all, history, texts } = chat(20)
  await history.fill()
  all.push(...count(21, 60).map(number => message(number)))
  await history.refresh()
  expect(texts()).toEqual(numbers(46, 60))
  // the newest one is received before the lost connection is noticed
  all.push(...count(61, 90).map(number => message(number)))
  history.receive([message(90)])
  await history.refresh()
  expect(texts()).toEqual(numbers(76, 90))
})

test('a message received while the history loads is shown once', async () => {
  const { all, server, history, texts } = chat(5)
  let release = () => {}
  server.hold = new Promise(resolve => (release = resolve))
  const loading = history.fill()
  all.push(message(6))
  history.receive([message(6)])
  release()
  await loading
  history.receive([message(6)])
  expect(texts()).toEqual(numbers(1, 6))
})

test('a message whose response got lost is shown once, and an undelivered one stays', async () => {
  const { all, history, texts, write } = chat(5)
  await history.fill()
  for (const text of ['lost', 'lost', 'taken']) write(text)
  history.setState('own-lost', 'failed')
  // the app's own server has taken it
  history.setState('own-taken', undefined)
  all.push(message(6, ME, 'lost'), message(7, ME, 'taken'))
  await history.refresh()
  expect(texts()).toEqual([...numbers(1, 5), 'lost', 'taken', 'lost'])
  expect(history.messages.value.map(({ state }) => state).filter(Boolean)).toEqual(['failed'])
})
