import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { doubtsOn, leaveDoubt } from './doubts'
import { Handled, Lost } from './errors'
import { askFirst, callOnce, lookAt } from './once'

/** A server that pays money out, the network to it, and payments as it knows them: arrived, under way or refused. */
const server = { paidOut: [] as number[], busyFor: 0, payment: '' as 'arrived' | 'refused' | '' }
const network = { losesAnswer: false, isDown: false }
const lose = () => Promise.reject(new Lost('网络错误'))
vi.mock('./request', () => ({
  async $request({ url, data }: { url: string; data: { amount: number } }) {
    if (network.isDown) return lose()
    if (url === 'Pay/PayOrderQuery')
      return { ErrorCode: server.payment === 'refused' ? 500 : 200, Data: { PayStatus: server.payment && 2 }, Msg: '' }
    setTimeout(() => server.paidOut.push(data.amount), server.busyFor)
    if (network.losesAnswer) return lose()
    await new Promise(resolve => setTimeout(resolve, server.busyFor))
    return { ErrorCode: 200, Data: data.amount, Msg: '' }
  },
}))
vi.mock('../rental/tripCall', () => ({}))
/** Whether the user has the app before him. */
const phoneIs = { seen: Promise.resolve() }
vi.mock('@/platform/runtime', () => ({
  isOffline: async () => network.isDown,
  isInFront: () => true,
  inFront: () => phoneIs.seen,
}))
const pages = vi.hoisted(() => ({ topPage: { value: {} }, navigateTo: vi.fn(), loadAgain: vi.fn() }))
vi.mock('../page/navigation', () => pages)
/** What the user answers when he is asked, by the text of the button. */
const asked = vi.fn<(question: string) => string | undefined>()
const notice = vi.hoisted(() => vi.fn())
vi.mock('../page/dialogs', () => ({
  notice,
  chooseDialog: async ({ content, choices }: { content: string; choices: string[] }) =>
    choices.indexOf(asked(content) ?? ''),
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
const list = { name: '提现记录', path: 'records' }
const [AGAIN, LOOK] = ['再提交一次', '查看提现记录']
const withdraw = (amount: number) => run(callOnce('withdraw', { amount }, { list }))
const see = () => run(lookAt(list)())
const later = (ms: number) => vi.setSystemTime(Date.now() + ms)

beforeEach(() => {
  vi.useFakeTimers()
  phone.clear()
  signIn('ming')
  Object.assign(server, { paidOut: [], busyFor: 0, payment: '' })
  Object.assign(network, { losesAnswer: false, isDown: false })
  phoneIs.seen = Promise.resolve()
  for (const spy of [asked, notice, pages.navigateTo, pages.loadAgain]) spy.mockReset()
})
afterEach(() => void vi.useRealTimers())

test('a state that a command has changed is found as soon as the server has, and nobody is asked', async () => {
  Object.assign(network, { losesAnswer: true })
  server.busyFor = 4000
  const changed = async () => server.paidOut.includes(31)
  const cancel = () => run(callOnce('cancel', { amount: 31 }, { changed }))
  expect(await cancel()).toBe(true)
  server.busyFor = 9000
  server.paidOut = []
  expect(await cancel()).toBeInstanceOf(Lost)
  expect(await cancel()).toBe(true)
  expect(asked).not.toHaveBeenCalled()
})

test('nothing goes on a list unasked while something on it is in doubt, whatever its amount', async () => {
  network.losesAnswer = true
  asked.mockReturnValueOnce(LOOK)
  expect(await withdraw(31)).toBeInstanceOf(Handled)
  expect(pages.navigateTo).toHaveBeenCalledWith('records', undefined)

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

const MINUTE = 60000
const rider = { ...list, rider: '1' }
test.each<[string, object, () => unknown, boolean]>([
  ['a look at the list', {}, () => (later(6000), see()), false],
  ['a look that comes too early to show it', {}, () => see(), true],
  ['a look at the list, on the rental side', { list: rider }, () => (later(6000), see()), true],
  ['a day', {}, () => later(24 * 60 * MINUTE), false],
  ['a look while the money is under way', { payment: 'p' }, () => (later(MINUTE), see()), true],
  ['a look once it has arrived', { payment: 'p' }, () => ((server.payment = 'arrived'), later(MINUTE), see()), false],
  ['the word of the server that nothing was paid', { payment: 'p' }, () => (server.payment = 'refused'), false],
  ['the word of the server that it was paid', { payment: 'p' }, () => (server.payment = 'arrived'), true],
])('after %s the next one is asked about or not', async (_, known, happens, isAsked) => {
  const { list: own = list, ...more } = known as { list?: typeof rider; payment?: string }
  leaveDoubt(own, more)
  await happens()
  await run(askFirst({ list: own }))
  expect(asked).toHaveBeenCalledTimes(Number(isAsked))
})

test('who has left hears of the result wherever he is, once he has the phone before him', async () => {
  network.isDown = true
  await withdraw(31)
  network.isDown = false
  let look = () => {}
  phoneIs.seen = new Promise(resolve => (look = resolve))
  const first = callOnce('withdraw', { amount: 31 }, { list })
  await vi.advanceTimersByTimeAsync(0)
  pages.topPage.value = {}
  expect(doubtsOn(list)).toHaveLength(1)
  look()
  expect(await run(first)).toBe(31)
  expect(notice).toHaveBeenCalledWith('提现记录：提交成功', 'success')
  // the page that he is on by now shows what has changed
  expect(pages.loadAgain).toHaveBeenCalledOnce()
  expect(await withdraw(31)).toBe(31)
  expect(asked).not.toHaveBeenCalled()
})
