import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import type { Rider } from '../store/riderSession'

const phone = new Map<string, string>()
vi.stubGlobal('localStorage', {
  getItem: (key: string) => phone.get(key) ?? null,
  setItem: (key: string, text: string) => phone.set(key, text),
  removeItem: (key: string) => phone.delete(key),
})

/** What the rental side answers to whoever comes with a token. */
const answer = vi.hoisted(() => vi.fn<(path: string, token: string) => object>())
const question = vi.hoisted(() => vi.fn(async () => false))
const signIns = vi.hoisted(() => vi.fn())
vi.mock('@/platform/http', () => ({
  http: async ({ url, headers }: { url: string; headers: { Authorization: string } }) => ({
    text: JSON.stringify(answer(url, headers.Authorization)),
  }),
  withQuery: (url: string) => url,
}))
vi.mock('../settings', () => ({ TRIP_URL: '' }))
vi.mock('../page/navigation', () => ({
  topPage: {},
  pageStack: () => [],
  navigateTo: vi.fn(),
  forgetPages: vi.fn(),
}))
vi.mock('../page/dialogs', () => ({ confirmDialog: question, notice: vi.fn() }))
vi.mock('../api/request', () => ({
  $request: async () => {
    signIns()
    return { ErrorCode: 200, Data: { data: { token: 'fresh', userInfo: { id: 7 } } } }
  },
}))
vi.mock('./session', () => ({ isSignedIn: () => true }))

const { refreshRider, renewSignIn, signInAs, tripLogins } = await import('./rider')
const { useTrips } = await import('../store/riderSession')

beforeEach(() => {
  phone.clear()
  setActivePinia(createPinia())
  useTrips().commitToken('old')
  useTrips().commitUser({ id: 7 })
  vi.clearAllMocks()
})

test('a refused sign-in is renewed once, whatever the words, and then asked for', async () => {
  const rider = { id: 7, wallet: '12.5' }
  answer.mockImplementation((_, token) => (token === 'fresh' ? { success: true, data: rider } : { msg: '令牌无效' }))
  expect(await Promise.all([refreshRider(), refreshRider()])).toMatchObject([{ wallet: 12.5 }, { wallet: 12.5 }])
  expect(signIns).toHaveBeenCalledTimes(1)
  expect(question).not.toHaveBeenCalled()

  answer.mockReturnValue({ success: false, msg: '用户已停用' })
  await expect(refreshRider()).rejects.toThrow('用户已停用')
  await expect(refreshRider()).rejects.toThrow('用户已停用')
  // whoever says no isn't asked again
  expect(question).toHaveBeenCalledTimes(1)
})

test.each([
  [{ data: 'next' }, 'next'],
  [{ success: true, data: 'next' }, 'next'],
  [{ success: false, data: 'next' }, 'old'],
  [{ success: true, data: null }, 'old'],
])('of a renewal that answers %j the token is %s', async (renewal, token) => {
  answer.mockReturnValue(renewal)
  await renewSignIn()
  expect(useTrips().token).toBe(token)
  answer.mockClear()
  await renewSignIn()
  expect(answer).toHaveBeenCalledTimes(token === 'old' ? 1 : 0)
})

test('whoever signs in by himself stays the rider, whatever was asked before', async () => {
  const enter = () => signInAs({ token: 'hers', userInfo: { id: 8 } as Rider })
  const isHers = () => expect(useTrips()).toMatchObject({ token: 'hers', userInfo: { id: 8 }, shopInfo: {} })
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
