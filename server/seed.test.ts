import { beforeAll, expect, it } from 'vitest'
import { accountByPhone } from './core/accounts.ts'
import { balanceOf, movementsOf } from './core/wallet.ts'
import { type Order, ordersOf, ordersOfShop } from './mall/orderModel.ts'
import { productsOf } from './mall/shelf.ts'
import { shopsOf } from './merchant/shops.ts'
import { seedAccounts } from './seed.ts'

beforeAll(seedAccounts)

const everyState = [10, 20, 30, 40, 50, 400, 410, 420, 500, 510]
const statesOf = (orders: Order[]) => [...new Set(orders.map(order => order.ProcessStatus))].sort((a, b) => a - b)

it('prepares somebody with orders in every state, whose balance adds up', () => {
  const account = accountByPhone('13800000000')!
  expect(statesOf(ordersOf(account))).toEqual(everyState)

  const movements = [...movementsOf(account)].reverse()
  let sum = 0
  for (const { amount, left } of movements) expect(left).toBe((sum += amount))
  expect(balanceOf(account)).toBe(sum)
  const times = movements.map(({ time }) => time)
  expect(times).toEqual([...times].sort())
})

it('prepares the owner of a store with thirty products and orders in every state', () => {
  const shops = shopsOf(accountByPhone('13800000001')!)
  expect(productsOf(shops)).toHaveLength(30)
  expect(statesOf(shops.flatMap(ordersOfShop))).toEqual(everyState)
})
