import { expect, test, vi } from 'vitest'
import { BATTERY, BIKE } from './order'
import { askForKind } from './rentalOrders'

const orders = [...Array<number>(12).fill(BIKE), BATTERY, BIKE, BATTERY].map((dtype, at) => ({ id: String(at), dtype }))
vi.mock('@/shell/page/dialogs', () => ({}))
vi.mock('@/shell/session/rider', () => ({ theRider: async () => ({ id: 1 }) }))
vi.mock('@/shell/store/riderSession', () => ({}))
vi.mock('@/shell/api/tripRequest', () => ({
  // it pays no heed to the kind
  $http: async (_: string, { pageNum, pageSize }: { pageNum: number; pageSize: number }) => ({
    ok: true,
    data: { records: orders.slice((pageNum - 1) * pageSize, pageNum * pageSize) },
  }),
}))

test('orders of one kind are found among all, however far back they lie', async () => {
  const page = { pageNum: 1, pageSize: 5 }
  expect(await askForKind(BIKE, page)).toMatchObject({ orders: orders.slice(0, 5), isLast: false })
  expect((await askForKind(BATTERY, page)).orders.map(({ id }) => id)).toEqual(['12', '14'])
  expect(await askForKind(BATTERY, { pageNum: 4, pageSize: 5 })).toMatchObject({ orders: [], isLast: true })
})
