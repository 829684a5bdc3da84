import { expect, test } from 'vitest'
import { customAmount } from './cards'

test.each([
  ['99.99', undefined],
  ['100', 100],
  // cut, not rounded, and never through a binary fraction
  ['150.555', 150.55],
  ['128.14', 128.14],
  ['1e5', undefined],
  ['二百', undefined],
])('a typed amount of %s tops up %s', (typed, amount) => {
  expect(customAmount(typed)).toBe(amount)
})
