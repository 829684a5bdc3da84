import { expect, test, vi } from 'vitest'
import { exchangeState, exchangeText, type GiftOffer, offerOf } from './gifts'

const offer = { GiftType: 2, Associated: 'p1' }
const List = [
  { ...offer, CharmvalueGiftId: 7, CharmValue: 300 },
  { ...offer, CharmvalueGiftId: 8, CharmValue: 200 },
]
vi.mock('@/mall', () => ({ GOODS: 2, Spec: {} }))
vi.mock('@/shell/api/call', () => ({ quietCall: async () => ({ List, TotalCount: 2 }) }))
vi.mock('@/shell/api/once', () => ({}))

test.each([
  [-1, 300, 'open'],
  [3, 300, 'open'],
  [3, 299, 'closed'],
  [3, undefined, 'closed'],
  [0, 300, 'gone'],
  [-2, 300, 'closed'],
])('with %s left, a gift of 300 points is for somebody with %s points %s', (Num, points, state) => {
  expect(exchangeState({ Num, CharmValue: 300 } as GiftOffer, points)).toBe(state)
})

test.each([
  [5, 300, 300, '立即兑换'],
  [5, 300, 299, 'M力值不足'],
  [0, 300, 300, '已兑完'],
  [5, undefined, 300, ''],
])('with %s in stock at %s points, somebody with %s points reads "%s"', (stock, price, points, text) => {
  expect(exchangeText(stock, price === undefined ? price : { CharmValue: price }, points)).toBe(text)
})

test.each([
  ['p1', '8', 200],
  ['p1', '', 300],
  ['p1', '9', undefined],
  ['p2', '8', undefined],
])('goods %s in offer "%s" cost %s points', async (productId, offerId, price) => {
  expect((await offerOf(productId, offerId))?.CharmValue).toBe(price)
})
