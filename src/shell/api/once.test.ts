import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Lost } from './errors'
import { granted } from './call'
import { once } from './once'

/** A server that pays money out, and the network to it. */
const server = { paidOut: [] as number[], busyFor: 0, isListStuck: false }
const network = { losesCall: false, losesAnswer: false, isDown: false }
const lose = () => Promise.reject(new Lost('网络错误'))
const answer = (Data: unknown) => ({ ErrorCode: 200, Data, Msg: '' })
vi.mock('./request', () => ({
  async $request({ data }: { data: { amount: number } }) {
    if (network.isDown || network.losesCall) return lose()
    setTimeout(() => server.paidOut.push(data.amount), server.busyFor)
    if (network.losesAnswer) return lose()
    await new Promise(resolve => setTimeout(resolve, server.busyFor))
    return answer(null)
  },
}))
vi.mock('./tripRequest', () => ({ refusal: (text: string) => new Lost(text, undefined, true) }))
const pages = vi.hoisted(() => ({ topPage: { value: {} } }))
vi.mock('../page/navigation', () => pages)
/** What the person answers when he is asked, by the place of the button. */
const asked = vi.fn<(question: unknown) => number | undefined>()
vi.mock('../page/dialogs', () => ({
  chooseDialog: async (question: unknown) => asked(question),
  during: (_: string, work: () => unknown) => work(),
}))
const [AGAIN, THAT_ONE] = [1, 2]

const phone = new Map<string, string>()
vi.stubGlobal('localStorage', {
  getItem: (key: string) => phone.get(key) ?? null,
  setItem: (key: string, text: string) => phone.set(key, text),
  removeItem: (key: string) => phone.delete(key),
})
const signIn = (userId: string) => phone.set('userInfo', JSON.stringify({ userId }))

async function list() {
  if (server.isListStuck) await new Promise(() => {})
  return network.isDown ? lose() : answer([...server.paidOut])
}
/** Withdraws, and tells how that ends. */
async function withdraw(amount: number, card = 'a') {
  const sent = once(
    { url: 'withdraw', data: { amount, card }, intent: amount },
    { added: async isNew => (granted(await list()) as number[]).some((other, id) => other === amount && isNew(id)) },
  ).then(
    ({ ErrorCode }) => ErrorCode,
    ({ message }) => message as string,
  )
  await vi.runAllTimersAsync()
  return sent
}
const DONE = 200
const IN_DOUBT = expect.stringContaining('没有收到结果')

beforeEach(() => {
  vi.useFakeTimers()
  phone.clear()
  signIn('ming')
  Object.assign(server, { paidOut: [], busyFor: 0, isListStuck: false })
  Object.assign(network, { losesCall: false, losesAnswer: false, isDown: false })
  asked.mockReset()
})
afterEach(() => void vi.useRealTimers())

test('a server that is still busy when its answer gets lost is waited for', async () => {
  Object.assign(network, { losesAnswer: true })
  server.busyFor = 4000
  expect(await withdraw(31)).toBe(DONE)
  // the next command is another one, without a question
  expect(await withdraw(31)).toBe(DONE)
  expect(server.paidOut).toEqual([31, 31])
  expect(asked).not.toHaveBeenCalled()
})

test('who asks for the same again later is asked whether it is what has come, also after another login', async () => {
  network.losesAnswer = true
  server.busyFor = 4000
  // the network goes with the answer
  setTimeout(() => (network.isDown = true), 1)
  expect(await withdraw(31)).toEqual(IN_DOUBT)
  Object.assign(network, { isDown: false, losesAnswer: false })
  expect([...phone.values()].join()).not.toMatch(/withdraw/)

  signIn('hong')
  await withdraw(31)
  expect(asked).not.toHaveBeenCalled()
  signIn('ming')
  // the way back means neither
  await withdraw(31, 'b')
  expect(server.paidOut).toEqual([31, 31])
  asked.mockReturnValueOnce(THAT_ONE)
  expect(await withdraw(31, 'b')).toBe(DONE)
  expect(server.paidOut).toEqual([31, 31])
  expect(asked).toHaveBeenCalledTimes(2)
})

test('what never came is sent again without a question, whatever else has come', async () => {
  network.losesCall = true
  expect(await withdraw(31, 'a')).toEqual(IN_DOUBT)
  network.losesCall = false
  expect([await withdraw(47), await withdraw(31, 'b'), await withdraw(31, 'a')]).toEqual([DONE, DONE, DONE])
  expect(server.paidOut).toEqual([47, 31, 31])
  expect(asked).not.toHaveBeenCalled()
})

test('where the earlier ones are not known in time nothing is taken for the lost one', async () => {
  await withdraw(31)
  server.isListStuck = true
  expect(await withdraw(31)).toBe(DONE)
  network.losesAnswer = true
  server.busyFor = 4000
  expect(await withdraw(31)).toEqual(IN_DOUBT)
  network.losesAnswer = false
  server.isListStuck = false
  // he is asked once the lost one is there
  asked.mockImplementationOnce(() => (server.paidOut.length === 3 ? AGAIN : undefined))
  expect(await withdraw(31)).toBe(DONE)
  expect(server.paidOut).toHaveLength(4)
})

test('who leaves while it is on its way, and asks for the same on another page, finds it', async () => {
  server.busyFor = 30000
  const first = withdraw(31)
  await vi.advanceTimersByTimeAsync(0)
  pages.topPage.value = {}
  asked.mockReturnValueOnce(THAT_ONE)
  expect([await withdraw(31), await first]).toEqual([DONE, DONE])
  expect(server.paidOut).toEqual([31])
})
