import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Handled, Lost } from './errors'
import { callOnce } from './once'

/** A server that pays money out, and the network to it. */
const server = { paidOut: [] as number[], busyFor: 0 }
const network = { losesAnswer: false, isDown: false }
const lose = () => Promise.reject(new Lost('网络错误'))
vi.mock('./request', () => ({
  async $request({ data }: { data: { amount: number } }) {
    if (network.isDown) return lose()
    setTimeout(() => server.paidOut.push(data.amount), server.busyFor)
    if (network.losesAnswer) return lose()
    await new Promise(resolve => setTimeout(resolve, server.busyFor))
    return { ErrorCode: 200, Data: data.amount, Msg: '' }
  },
}))
vi.mock('../rental/tripRequest', () => ({}))
vi.mock('@/platform/runtime', () => ({ isOffline: async () => network.isDown }))
const pages = vi.hoisted(() => ({ topPage: { value: {} }, navigateTo: vi.fn(), loadAgain: vi.fn() }))
vi.mock('../page/navigation', () => pages)
/** What the person answers when he is asked, by the place of the button. */
const asked = vi.fn<(question: unknown) => number | undefined>()
vi.mock('../page/dialogs', () => ({
  chooseDialog: async (question: unknown) => asked(question),
  during: (_: string, work: () => unknown) => work(),
}))

const phone = new Map<string, string>()
vi.stubGlobal('localStorage', {
  getItem: (key: string) => phone.get(key) ?? null,
  setItem: (key: string, text: string) => phone.set(key, text),
  removeItem: (key: string) => phone.delete(key),
})
const signIn = (userId: string) => phone.set('userInfo', JSON.stringify({ userId }))

async function run(sent: Promise<unknown>) {
  const ended = sent.catch(error => error)
  await vi.runAllTimersAsync()
  return ended
}
const records = { name: '提现记录', path: 'records' }
const withdraw = (amount: number) => run(callOnce('withdraw', { amount }, { records }))

beforeEach(() => {
  vi.useFakeTimers()
  phone.clear()
  signIn('ming')
  Object.assign(server, { paidOut: [], busyFor: 0 })
  Object.assign(network, { losesAnswer: false, isDown: false })
  asked.mockReset()
  pages.navigateTo.mockReset()
})
afterEach(() => void vi.useRealTimers())

test('a state that a command has changed is found as soon as the server has', async () => {
  Object.assign(network, { losesAnswer: true })
  server.busyFor = 4000
  const changed = async () => server.paidOut.includes(31)
  expect(await run(callOnce('cancel', { amount: 31 }, { changed }))).toBe(true)
  expect(server.paidOut).toEqual([31])
  expect(asked).not.toHaveBeenCalled()
})

test('nothing of a kind is sent again unasked while one is in doubt, whatever its amount', async () => {
  network.losesAnswer = true
  const [AGAIN, LOOK] = [0, 1]
  asked.mockReturnValueOnce(LOOK)
  expect(await withdraw(31)).toBeInstanceOf(Handled)
  expect(pages.navigateTo).toHaveBeenCalledWith('records', undefined)
  expect([...phone.values()].join()).not.toMatch(/withdraw/)

  network.losesAnswer = false
  for (const answer of [undefined, LOOK]) {
    asked.mockReturnValueOnce(answer)
    expect(await withdraw(50)).toBeInstanceOf(Handled)
  }
  expect(server.paidOut).toEqual([31])
  // somebody else on the same phone isn't concerned
  signIn('hong')
  expect(await withdraw(7)).toBe(7)
  signIn('ming')
  asked.mockReturnValueOnce(AGAIN)
  expect([await withdraw(50), await withdraw(50)]).toEqual([50, 50])
  expect(server.paidOut).toEqual([31, 7, 50, 50])
})

test('who leaves before the response is asked, and without a network nothing is in doubt', async () => {
  network.isDown = true
  await withdraw(31)
  network.isDown = false
  server.busyFor = 30000
  const first = callOnce('withdraw', { amount: 31 }, { records })
  await vi.advanceTimersByTimeAsync(0)
  pages.topPage.value = {}
  expect([await withdraw(31), await first]).toEqual([expect.any(Handled), 31])
  expect(asked).toHaveBeenCalledOnce()
  const told = callOnce('publish', { amount: 8 }, { records, isTold: true })
  await vi.advanceTimersByTimeAsync(0)
  pages.topPage.value = {}
  await run(told)
  // the page that he is on by now shows what has changed, unless he is told there
  expect(pages.loadAgain).toHaveBeenCalledOnce()
})
