import { expect, test, vi } from 'vitest'
import { exchangeState, exchangeText, type GiftOffer } from './gifts'

vi.mock('@/mall', () => ({ Spec: {} }))
vi.mock('@/shell/api/call', () => ({}))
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
  [5, null, 300, ''],
])('with %s in stock at %s points, somebody with %s points reads "%s"', (stock, price, points, text) => {
  expect(exchangeText(stock, price === null ? null : { CharmValue: price }, points)).toBe(text)
})
