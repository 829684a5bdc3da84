import { expect, test, vi } from 'vitest'

const payInAlipay = vi.hoisted(() => vi.fn())
vi.mock('./alipay', () => ({ payInAlipay }))
vi.mock('./origin', () => ({ origin: '' }))
vi.mock('./runtime', () => ({ isPhone: true }))
vi.mock('./wechat', () => ({}))
import { payWithAlipay } from './payment'

test.each([
  ['9000', 'paid'],
  ['6001', 'cancelled'],
  // only the server knows
  ['8000', 'silent'],
  ['6004', 'silent'],
  ['4000', 'failed'],
  [undefined, 'failed'],
])('Alipay says %s: %s', async (resultStatus, outcome) => {
  payInAlipay.mockResolvedValue({ resultStatus })
  const told = await payWithAlipay('order').then(
    () => 'paid',
    ({ reason }) => reason,
  )
  expect(told).toBe(outcome)
})
