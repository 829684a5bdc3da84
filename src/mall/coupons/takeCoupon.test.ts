import { expect, test, vi } from 'vitest'
import { useTaking } from './takeCoupon'

vi.mock('@/shell/api/request', () => ({}))
vi.mock('@/shell/api/call', () => ({}))

test('a coupon on its way is not taken twice, and keeps no other one waiting', async () => {
  const taken: string[] = []
  let arrive = () => {}
  const answer = new Promise<void>(resolve => (arrive = resolve))
  const take = useTaking(async ({ CouponsID }: { CouponsID: string }) => {
    taken.push(CouponsID)
    await answer
    throw new Error('refused')
  })
  const [noon, evening] = ['noon', 'evening'].map(CouponsID => ({ CouponsID }))

  const taps = [noon, noon, evening].map(coupon => take(coupon).catch(() => {}))
  expect(taken).toEqual(['noon', 'evening'])
  expect(take.isBusy(noon)).toBe(true)
  arrive()
  await Promise.all(taps)
  expect(take.isBusy(noon)).toBe(false)
})
