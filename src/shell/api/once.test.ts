import { beforeEach, expect, test, vi } from 'vitest'
import { Lost } from './errors'
import { granted, once } from './once'

/** A server that pays money out, and the network to it. */
const paidOut: number[] = []
const calm = {
  losesAnswer: false,
  isDown: false,
  refusesLists: false,
  isListStuck: false,
  delay: undefined as Promise<void> | undefined,
}
const weather = { ...calm }
const lose = () => Promise.reject(new Lost('网络错误'))
const answer = (ErrorCode: number, Data: unknown) => ({ ErrorCode, Data, Msg: '' })
vi.mock('./request', () => ({
  async $request({ data }: { data: { amount: number } }) {
    paidOut.push(data.amount)
    await weather.delay
    return weather.losesAnswer || weather.isDown ? lose() : answer(200, null)
  },
}))
vi.mock('./tripRequest', () => ({ refusal: (text: string) => new Lost(text, undefined, true) }))
vi.mock('../page/navigation', () => ({ topPage: {} }))
const told = vi.fn()
vi.mock('../page/dialogs', () => ({ alertDialog: async (text: string) => told(text) }))

const phone = new Map<string, string>()
vi.stubGlobal('localStorage', {
  getItem: (key: string) => phone.get(key) ?? null,
  setItem: (key: string, text: string) => phone.set(key, text),
})

async function list() {
  if (weather.isListStuck) await new Promise(() => {})
  if (weather.isDown) return lose()
  return weather.refusesLists ? answer(500, null) : answer(200, [...paidOut])
}
const withdraw = (amount: number, payPwd = 'secret') =>
  once(
    { url: 'withdraw', data: { amount, payPwd } },
    { added: async isNew => (granted(await list()) as number[]).some((other, id) => other === amount && isNew(id)) },
  )
const done = { ErrorCode: 200 }

beforeEach(() => {
  phone.clear()
  paidOut.length = 0
  told.mockReset()
  Object.assign(weather, calm)
})

test('a command is carried out once whatever gets lost, and another one is another', async () => {
  weather.losesAnswer = true
  await expect(withdraw(31)).resolves.toMatchObject(done)
  await expect(withdraw(31)).resolves.toMatchObject(done)
  expect(paidOut).toEqual([31, 31])

  // the network goes with the answer, so nobody can say what has become of it
  weather.delay = new Promise(resolve => setTimeout(resolve)).then(() => void (weather.isDown = true))
  await expect(withdraw(31)).rejects.toThrow('不会重复提交')
  await expect(withdraw(31)).rejects.toThrow('不会重复提交')
  expect([...phone.values()].join()).not.toMatch(/secret|withdraw/)
  Object.assign(weather, calm)
  await expect(withdraw(47)).resolves.toMatchObject(done)
  expect(paidOut).toEqual([31, 31, 31, 47])
  expect(told).not.toHaveBeenCalled()

  // with the password typed anew it is still the same, and the person hears that it was done before
  await expect(withdraw(31, 'another')).resolves.toMatchObject(done)
  expect(told).toHaveBeenCalledWith(expect.stringContaining('上次提交的已经成功'))
  expect(paidOut).toHaveLength(4)
  await withdraw(31)
  expect(paidOut).toHaveLength(5)
})

test('what was there before is not taken for the command, although its list was out of order', async () => {
  await withdraw(31)
  weather.refusesLists = true
  await expect(withdraw(31)).resolves.toMatchObject(done)
  weather.losesAnswer = true
  await expect(withdraw(31)).rejects.toThrow('请先查看记录')
})

test('an order waits no longer than two seconds for the list of earlier ones', async () => {
  vi.useFakeTimers()
  weather.isListStuck = true
  const order = withdraw(31)
  await vi.advanceTimersByTimeAsync(2000)
  vi.useRealTimers()
  await expect(order).resolves.toMatchObject(done)
  expect(paidOut).toEqual([31])
})

test('a command that is still on its way is not sent again', async () => {
  let arrive = () => {}
  weather.delay = new Promise(resolve => (arrive = resolve))
  const both = Promise.all([withdraw(5), withdraw(5)])
  await vi.waitFor(() => expect(paidOut).toEqual([5]))
  arrive()
  await expect(both).resolves.toMatchObject([done, done])
  expect(paidOut).toEqual([5])
})
