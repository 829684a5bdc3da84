import { beforeEach, expect, test, vi } from 'vitest'
import type { Page } from '../page/page'
import type { Rider } from './riderSession'

const phone = new Map<string, string>()
vi.stubGlobal('localStorage', {
  getItem: (key: string) => phone.get(key) ?? null,
  setItem: (key: string, text: string) => phone.set(key, text),
  removeItem: (key: string) => phone.delete(key),
})

/** The response of the rental side, by path and token. */
const answer = vi.hoisted(() => vi.fn<(path: string, token: string) => object>())
const question = vi.hoisted(() => vi.fn(async () => false))
/** The rider of a new sign-in. */
const signIns = vi.hoisted(() => vi.fn<() => object | void>())
vi.mock('@/platform/runtime', () => ({}))
vi.mock('@/platform/http', () => ({
  http: async ({ url, headers }: { url: string; headers: { Authorization: string } }) => ({
    text: JSON.stringify(answer(url, headers.Authorization)),
  }),
  queryOf: () => '',
}))
vi.mock('../settings', () => ({ TRIP_URL: '' }))
vi.mock('../page/navigation', () => ({
  topPage: {},
  navigateTo: vi.fn(),
  forgetPages: vi.fn(),
  whenClosed: vi.fn(),
}))
vi.mock('../page/dialogs', () => ({ confirmDialog: question, notice: vi.fn() }))
vi.mock('../api/request', () => ({
  $request: async () => ({ ErrorCode: 200, Data: { data: { token: 'fresh', userInfo: signIns() ?? { id: 7 } } } }),
}))
vi.mock('../session/chat', () => ({}))
vi.mock('../session/socket', () => ({}))

const { signInAsMember, refreshRider } = await import('./rider')
const { signInAs, tripLogins } = await import('./riderLogin')
const { $http } = await import('./tripCall')
const { forgetHandedOver } = await import('../store/personal')
const { useTrips } = await import('./riderSession')

beforeEach(() => {
  phone.clear()
  phone.set('Token', '"t"')
  useTrips().removeUser()
  useTrips().commitToken('old')
  useTrips().commitUser({ id: 7 })
  forgetHandedOver()
  vi.resetAllMocks()
  question.mockResolvedValue(false)
})

const knows = (...tokens: string[]) =>
  answer.mockImplementation((_, token) =>
    tokens.includes(token) ? { success: true, data: { id: 7, wallet: '12.5' } } : { msg: '令牌无效' },
  )

test('a refused sign-in is renewed once, whatever the words, and asked for where the server knows no such rider', async () => {
  knows('fresh')
  expect(await Promise.all([refreshRider(), refreshRider()])).toMatchObject([{ wallet: 12.5 }, { wallet: 12.5 }])
  expect(signIns).toHaveBeenCalledTimes(1)
  expect(question).not.toHaveBeenCalled()

  for (const [msg, questions] of [
    ['用户已停用', 0],
    ['查询不到用户', 1],
    // after a no there is no second question
    ['虚拟id未绑定', 1],
  ] as const) {
    answer.mockReturnValue({ success: false, msg })
    await expect(refreshRider()).rejects.toThrow(msg)
    expect(question).toHaveBeenCalledTimes(questions)
  }
  // a useless login isn't repeated
  expect(signIns).toHaveBeenCalledTimes(2)
})

test.each([
  ['stays where he is', 'fresh', 1, []],
  ['has to sign in himself', 'none', 0, [['pages/login/login']]],
])('a rider who has joined a group meanwhile gets a new sign-in, or %s', async (_, good, reloads, ways) => {
  // true means that the id is a group's by now
  answer.mockImplementation((_, token) => ({ success: token !== good }))
  const page = { loadAgain: vi.fn(), redirectTo: vi.fn() }
  const check = () => signInAsMember(page as unknown as Page)
  expect(await check()).toBe(true)
  expect([signIns.mock.calls.length, page.loadAgain.mock.calls.length]).toEqual([1, reloads])
  expect(page.redirectTo.mock.calls).toEqual(ways)
  // a good rider goes on
  answer.mockReturnValue({ success: false })
  expect(await check()).toBe(false)
  expect(signIns).toHaveBeenCalledTimes(1)
})

test('a sign-in that brings a token and no rider is none', async () => {
  signIns.mockReturnValueOnce({})
  expect([await tripLogins(), useTrips().token]).toEqual([false, 'old'])
  expect([await tripLogins(), useTrips().token]).toEqual([true, 'fresh'])
})

test('a command is sent once, and has a sign-in that holds by the next try', async () => {
  const send = () => $http('/DevicePower', {}, { isCommand: true })
  knows('fresh')
  expect(await send()).toMatchObject({ ok: false, msg: '令牌无效' })
  expect(answer).toHaveBeenCalledTimes(1)
  await vi.waitFor(() => expect(useTrips().token).toBe('fresh'))
  expect(await send()).toMatchObject({ ok: true })

  useTrips().commitToken('old')
  useTrips().loginTime = Date.now() - 518_400_001
  expect(await send()).toMatchObject({ ok: true })
  expect([answer.mock.calls.length, signIns.mock.calls.length]).toEqual([3, 2])
})

test.each([
  [{ data: 'next' }, 'next', 0],
  [{ success: true, data: 'next' }, 'next', 0],
  [{ success: false, data: 'next' }, 'hers', 1],
  [{ success: true, data: null }, 'hers', 1],
])('of a renewal that answers %j a rider who came by herself has the token %s', async (renewal, token, questions) => {
  signInAs({ token: 'hers', userInfo: { id: 8 } as Rider })
  answer.mockImplementation((path, sent) => (/getTokenById/.test(path) ? renewal : { success: sent === 'next' }))
  expect(await $http('/OrderList')).toMatchObject({ ok: token === 'next' })
  expect(useTrips()).toMatchObject({ token, userInfo: { id: 8 } })
  expect([question.mock.calls.length, signIns.mock.calls.length]).toEqual([questions, 0])
})

test('whoever signs in by himself stays the rider, whatever was asked before', async () => {
  const enter = () => signInAs({ token: 'hers', userInfo: { id: 8 } as Rider })
  function isHers() {
    const { token, userInfo, shopInfo } = useTrips()
    expect([token, userInfo.id, shopInfo]).toEqual(['hers', 8, {}])
  }
  useTrips().commitShop({ shopId: 1 })
  answer.mockImplementationOnce(() => (enter(), { success: true, data: { id: 7 } }))
  await expect(refreshRider()).rejects.toThrow('another rider')
  isHers()

  useTrips().removeUser()
  signIns.mockImplementationOnce(enter)
  await tripLogins()
  isHers()

  // her sign-in has lapsed, and isn't renewed as somebody else's
  answer.mockReturnValue({ success: false, msg: '登录过期' })
  await expect(refreshRider()).rejects.toThrow('登录过期')
  expect(signIns).toHaveBeenCalledTimes(1)
  isHers()
})
