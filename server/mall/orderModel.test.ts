import { afterEach, expect, it, vi } from 'vitest'
import { PAYABLE } from '../../src/mall/orders/states.ts'
import { addAccount } from '../core/accounts.ts'
import { balanceOf } from '../core/wallet.ts'
import { findGoods, stockOf, takeStock } from './catalogue.ts'
import { addOrder, cancelOrder, findOrder, markPaid, PACKING, showCode, writeOff } from './orderModel.ts'

afterEach(() => vi.useRealTimers())

function order(ShopType: 1 | 2 = 1) {
  const account = addAccount('13800000000')
  const item = findGoods('p6')
  const spec = item.specs[0]
  const before = stockOf(item, spec)
  const giveBack = takeStock(item, spec, 2)
  const made = addOrder({
    account,
    ShopId: 's1',
    ShopType,
    ShopName: '',
    ShopPortraitImageUrl: '',
    lines: [],
    total: 15980,
    freight: 0,
    toPay: 15980,
    discount: 0,
    giveBack,
  })
  return { account, made, missing: () => before - stockOf(item, spec) }
}

it('gives the stock back when nobody pays in time, and takes no money after that', () => {
  vi.useFakeTimers()
  const { account, made, missing } = order()
  expect(missing()).toBe(2)
  vi.advanceTimersByTime(PAYABLE + 1)
  expect(() => markPaid(made, 1)).toThrow('无法支付')
  expect([findOrder(account, made.OrdersId).ProcessStatus, missing()]).toEqual([500, 0])
})

it('refunds a paid order once, and none that was sent', () => {
  vi.useFakeTimers()
  const first = order()
  markPaid(first.made, 1)
  cancelOrder(first.made, '不想要了')
  vi.advanceTimersByTime(PACKING * 3)
  for (let look = 0; look < 2; look++) findOrder(first.account, first.made.OrdersId)
  expect([first.made.ProcessStatus, balanceOf(first.account), first.missing()]).toEqual([510, 15980, 0])

  const second = order()
  markPaid(second.made, 1)
  vi.advanceTimersByTime(PACKING + 1)
  expect(() => cancelOrder(findOrder(second.account, second.made.OrdersId), '晚了')).toThrow('无法取消')
})

it('takes the code of a package once, and sends nothing', () => {
  vi.useFakeTimers()
  const { made } = order(2)
  expect(() => showCode(made)).toThrow('无法使用')
  markPaid(made, 1)
  vi.advanceTimersByTime(PACKING * 9)
  expect([made.ProcessStatus, showCode(made)]).toEqual([20, made.OrderCode])
  writeOff(made)
  expect(() => writeOff(made)).toThrow('无法使用')
  vi.advanceTimersByTime(PACKING * 9)
  expect(made.ProcessStatus).toBe(40)
})
