import { expect, it } from 'vitest'
import { amountFault, cutAmount } from './bill'
import { isSameCredit } from './items'

it.each([
  ['12.345', 12.34],
  ['8.2', 8.2],
  ['19.99', 19.99],
  ['0.009', 0],
  ['35.', 35],
  ['.5', 0.5],
  ['1e3', undefined],
  ['-5', undefined],
  ['.', undefined],
])('takes "%s" for %s yuan', (typed, amount) => {
  expect(cutAmount(typed)).toBe(amount)
})

const none = { MaxPayAmount: 0, MinPayAmount: 0, IsBills: false }
it.each([
  [500, { MaxPayAmount: 500 }, ''],
  [500.01, { MaxPayAmount: 500 }, '账户最多缴纳500元'],
  [20, { MinPayAmount: 30, IsBills: true }, '您的账户欠费，最少缴纳30元'],
  [20, { MinPayAmount: 30 }, '账户最少缴纳30元'],
  [99999, {}, ''],
])('says of %s yuan within %o: "%s"', (amount, info, fault) => {
  expect(amountFault(amount, { ...none, ...info })).toBe(fault)
})

const credit = { ItemId: 'm50', ItemName: '50元话费', ItemPrice: 49.9 }
it.each([
  ['with the same id', { ItemId: 'm50', ItemName: '' }, true],
  ['of another carrier', { ItemId: 'u50' }, true],
  ['for more', { ItemId: 'm100', ItemName: '100元话费' }, false],
  ['without a name', { ItemId: 'u50', ItemName: '' }, false],
])('an item %s may stand for the chosen one', (_, other, isSame) => {
  expect(isSameCredit({ ...credit, ...other }, credit)).toBe(isSame)
})
