import { expect, test } from 'vitest'
import { cancellation } from './order'

test.each([
  ['买家', '不想要了', '买家:不想要了'],
  ['商家', '', '商家:无'],
  ['', '不想要了', ''],
])('cancelled by %j because of %j', (CancelOrderRoleName, CancelReason, text) => {
  expect(cancellation({ CancelOrderRoleName, CancelReason })).toBe(text)
})
