import { expect, test } from 'vitest'
import type { ChatMessage } from '@/platform/chatClient'
import { Lost } from '@/shell/api/errors'
import { useStretch } from './stretch'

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

/** A chat service with pages of 15, and a phone on which some messages fill the room. */
function chat(last: number, room = 10) {
  const all = count(1, last).map(number => message(number))
  const line = { isBroken: false, asked: 0, hold: Promise.resolve() }
  async function ask(before?: string) {
    line.asked++
    if (line.isBroken) throw new Lost('no line')
    const end = before ? all.findIndex(({ ID }) => ID === before) : all.length
    const start = Math.max(0, end - 15)
    const page = { list: all.slice(start, end), next: start ? all[start].ID : '' }
    await line.hold
    return page
  }
  const stretch = useStretch({ ask, isFull: async () => stretch.messages.value.length >= room })
  const texts = () => stretch.messages.value.map(({ text }) => text)
  const write = (text: string) => stretch.write({ ...message(text, ME, text), ID: `own-${text}`, state: 'sending' })
  return { all, line, stretch, texts, write }
}
const numbers = (first: number, last: number) => count(first, last).map(String)

test('a room is filled, and no more is asked for than that takes', async () => {
  const { line, stretch, texts } = chat(100, 40)
  await stretch.fill()
  expect(texts()).toEqual(numbers(56, 100))
  await stretch.fill()
  expect(line.asked).toBe(3)
})

test('what is written before the history has arrived stands after it, and older messages can be reached', async () => {
  const { stretch, texts, write } = chat(20, 1)
  const loading = stretch.fill()
  write('hello')
  await loading
  expect(texts()).toEqual([...numbers(6, 20), 'hello'])
  stretch.deliver('own-hello', message(21, ME, 'hello'))
  stretch.hear([message(22)])
  expect(texts()).toEqual([...numbers(6, 20), 'hello', '22'])
})

test('a first history that has failed is asked for again, by the person or by the next message', async () => {
  const { all, line, stretch, texts } = chat(3)
  line.isBroken = true
  await stretch.fill()
  expect([stretch.status.value, texts()]).toEqual(['failed', []])
  line.isBroken = false
  all.push(message(4))
  stretch.hear([message(4)])
  await stretch.fill()
  expect([stretch.status.value, texts()]).toEqual(['', numbers(1, 4)])
})

test('messages that were missed leave no hole, however many', async () => {
  const { all, stretch, texts } = chat(20)
  await stretch.fill()
  all.push(...count(21, 60).map(number => message(number)))
  await stretch.renew()
  expect(texts()).toEqual(numbers(6, 60))
  // the newest one comes in before anybody knows that the line was broken
  all.push(...count(61, 90).map(number => message(number)))
  stretch.hear([message(90)])
  await stretch.renew()
  expect(texts()).toEqual(numbers(76, 90))
})

test('what comes in while the history is on its way is shown once', async () => {
  const { all, line, stretch, texts } = chat(5)
  let release = () => {}
  line.hold = new Promise(resolve => (release = resolve))
  const loading = stretch.fill()
  all.push(message(6))
  stretch.hear([message(6)])
  release()
  await loading
  stretch.hear([message(6)])
  expect(texts()).toEqual(numbers(1, 6))
})

test('a message whose answer got lost comes back once, and one that nobody has got stays', async () => {
  const { all, stretch, texts, write } = chat(5)
  await stretch.fill()
  for (const text of ['lost', 'lost', 'taken']) write(text)
  stretch.mark('own-lost', 'failed')
  // the app's own server has taken it
  stretch.mark('own-taken', undefined)
  all.push(message(6, ME, 'lost'), message(7, ME, 'taken'))
  await stretch.renew()
  expect(texts()).toEqual([...numbers(1, 5), 'lost', 'taken', 'lost'])
  expect(stretch.messages.value.map(({ state }) => state).filter(Boolean)).toEqual(['failed'])
})
