import { expect, test, vi } from 'vitest'
import { rentals } from '@/shell/rental/rentals'
import { BATTERY, BIKE, FROZEN, PLACED } from './order'
import { isOver, ordersOfKind } from './rentalOrders'

const newer = Array<number>(12).fill(BIKE)
const orders = [...newer, BATTERY, BIKE, BATTERY, BIKE].map((dtype, at) => ({
  id: at < newer.length ? `aft${at}` : `${at}`,
  dtype,
}))
vi.mock('@/shell/page/dialogs', () => ({}))
vi.mock('@/shell/rental/rider', () => ({}))
vi.mock('@/shell/rental/riderLogin', () => ({ theRider: async () => ({ id: 1 }) }))
vi.mock('@/shell/rental/riderSession', () => ({}))
let sent: unknown
vi.mock('@/shell/rental/tripCall', () => ({
  // it pays no heed to the kind
  async tripCall(_: string, { pageNum, pageSize }: { pageNum: number; pageSize: number }) {
    if (sent !== undefined) return sent
    const page = Math.min(pageNum, Math.ceil(orders.length / pageSize))
    return { records: orders.slice((page - 1) * pageSize, page * pageSize) }
  },
}))

test('a server that repeats its last page is not asked for ever', async () => {
  const ask = ordersOfKind(BATTERY)
  expect(await ask({ pageIndex: 1, pageSize: 16 })).toMatchObject({ List: [orders[12], orders[14]] })
  expect(await ask({ pageIndex: 2, pageSize: 16 })).toEqual({ List: [], TotalCount: 0 })
})

test.each([
  ['newer', BIKE, [orders.slice(0, 5), orders.slice(5, 10), [orders[10], orders[11], orders[13]], [orders[15]]]],
  ['newer', BATTERY, [[orders[12], orders[14]], []]],
  ['older', BIKE, [[orders[13]], [orders[15]]]],
] as const)(
  'the %s pages find all orders of kind %i among others, however far back they lie',
  async (name, type, all) => {
    const ask = ordersOfKind(type, rentals[name])
    for (const [at, found] of all.entries()) {
      const answer = { List: found, TotalCount: at === all.length - 1 ? 0 : Infinity }
      expect(await ask({ pageIndex: at + 1, pageSize: 5 })).toMatchObject(answer)
    }
  },
)

test.each([
  [{ records: [] }, true],
  [{ records: [{ id: 'aft1', state: FROZEN + 1 }] }, true],
  [{ records: [{ id: 'aft1', state: PLACED }] }, false],
  [{ records: null }, undefined],
  [null, undefined],
])('whether order aft1 is over according to %j: %s', async (answer, over) => {
  sent = answer
  expect(await isOver('aft1')).toBe(over)
})
