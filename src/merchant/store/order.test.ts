import { expect, test } from 'vitest'
import { cancellation, OrderType } from './order'

test.each([
  ['买家', '不想要了', '买家:不想要了'],
  ['商家', '', '商家:无'],
  ['', '不想要了', ''],
])('cancelled by %j because of %j', (CancelOrderRoleName, CancelReason, text) => {
  expect(cancellation({ CancelOrderRoleName, CancelReason })).toBe(text)
})

test.each([
  [{ Text: '待发货', Value: 2 }, '待发货', 2],
  [{ Selected: false, Group: null, Value: '0', Name: '全部' }, '全部', '0'],
  [{ Name: '全部', Value: '' }, '全部', ''],
  ['待发货', '待发货', '待发货'],
])('the kind of orders %j is shown as %s and asked for by %j', (sent, text, value) => {
  expect(OrderType(sent)).toEqual({ text, value })
})
