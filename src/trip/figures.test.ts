import { expect, it } from 'vitest'
import { amountFault, isShort, walletFigures } from './figures'

it.each([
  [{ wallet: 12.5, voucher: 3, member: 100 }, 0, 1250, 10300],
  [{ wallet: 12.5, voucher: 3, member: 100 }, 200, 0, 11550],
  [{ wallet: 0.7, voucher: 0.1, member: 0 }, null, 70, 10],
])('of %o with a deposit of %s yuan %i cents can be paid out and %i spent', (rider, deposit, withdrawable, spendable) =>
  expect(walletFigures(rider, deposit)).toEqual({ withdrawable, spendable }),
)

it.each([
  [{ wallet: 0.1, deposit: 0.2, discount: 0 }, 0.3, false],
  [{ wallet: 0.1, deposit: 0.2, discount: 0 }, '0.31', true],
  [{ wallet: 0, deposit: 0, discount: 0 }, null, false],
])('%j is too little for %s: %s', (rider, payment, short) => expect(isShort(rider, payment)).toBe(short))

it.each([
  ['', 12, '请输入金额'],
  // "all of it" where there is nothing
  [0, 0, '请输入金额'],
  ['0', 12, '请输入大于10的整数'],
  ['1.2.3', 12, '请输入大于10的整数'],
  ['13', 12, '您已超出可提现金额！'],
  ['12', 12, ''],
])('answers a withdrawal of %o out of %i yuan with "%s"', (typed, most, fault) =>
  expect(amountFault(typed, most)).toBe(fault),
)
