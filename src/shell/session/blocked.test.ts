import { beforeEach, expect, test, vi } from 'vitest'

const stored = vi.hoisted(() => new Map<string, unknown>())
vi.mock('@/platform/storage', () => ({
  storage: {
    get: (key: string) => stored.get(key) ?? '',
    set: (key: string, value: unknown) => stored.set(key, value),
  },
}))

const signIn = (userId: string) => stored.set('userInfo', JSON.stringify({ userId }))
const start = async () => {
  vi.resetModules()
  return import('./blocked')
}
beforeEach(() => stored.clear())

test('somebody is blocked by whatever id a server names him, and for who has blocked him alone', async () => {
  signIn('me')
  const { block, isBlocked } = await start()
  block({ UserSig: 'u2', UserId: 2 })
  block({ UserSig: 'shop', UserId: '' })
  const posts = [{ UserId: '2' }, { UserId: 3 }, { UserId: '' }, { UserSig: 'u2' }, { UserSig: '2' }, {}]
  expect(posts.map(isBlocked)).toEqual([true, false, false, true, false, false])
  signIn('guest')
  expect(isBlocked({ UserId: 2 })).toBe(false)
})

test('a block outlives the app, and ends when it is lifted', async () => {
  signIn('me')
  ;(await start()).block({ UserSig: 'u2', UserId: 2 })
  const { isBlocked, unblock } = await start()
  expect(isBlocked({ UserId: 2 })).toBe(true)
  unblock({ UserSig: 'u2' })
  expect(isBlocked({ UserId: 2 })).toBe(false)
})
