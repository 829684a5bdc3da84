import { expect, it } from 'vitest'
import { accountByPhone } from './core/accounts.ts'
import { balanceOf, movementsOf } from './core/wallet.ts'
import { ordersOf } from './mall/orderBook.ts'
import { prepareAccount } from './prepared.ts'

it('prepares somebody with orders in every state, whose balance adds up', () => {
  prepareAccount()
  const account = accountByPhone('13800000000')!
  const states = new Set(ordersOf(account).map(order => order.ProcessStatus))
  expect([...states].sort((a, b) => a - b)).toEqual([10, 20, 30, 40, 50, 400, 410, 420, 500, 510])

  const movements = [...movementsOf(account)].reverse()
  let sum = 0
  for (const { amount, left } of movements) expect(left).toBe((sum += amount))
  expect(balanceOf(account)).toBe(sum)
  const times = movements.map(({ time }) => time)
  expect(times).toEqual([...times].sort())
})
