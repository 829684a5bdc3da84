import { expect, it } from 'vitest'
import { amountFault, arrears, isShort, needed, rateCard, ridingCards, walletFigures } from './figures'
import type { Meal } from './meals'

it.each([
  [{ wallet: 12.5, voucher: 3, member: 100 }, 0, 1250, 10300],
  [{ wallet: 12.5, voucher: 3, member: 100 }, 200, 0, 11550],
  [{ wallet: 0.7, voucher: 0.1, member: 0 }, undefined, 0, 80],
])('of %o with a deposit of %s yuan %i cents can be paid out and %i spent', (rider, deposit, withdrawable, spendable) =>
  expect(walletFigures(rider, deposit)).toEqual({ withdrawable, spendable }),
)

it.each([
  [{ wallet: 0.1, deposit: 0.2, discount: 0 }, 0.3, false],
  [{ wallet: 0.1, deposit: 0.2, discount: 0 }, '0.31', true],
  [{ wallet: 0, member: 5, voucher: 2, deposit: 0 }, 7, false],
  [{ wallet: 0, deposit: 0, discount: 0 }, null, false],
])('%j is too little for %s: %s', (rider, payment, short) => expect(isShort(rider, payment)).toBe(short))

it.each([
  ['', 12, '请输入金额'],
  // "all of it" where there is nothing
  [0, 0, '请输入金额'],
  ['0', 12, '请输入大于10的整数'],
  ['五', 12, '请输入大于10的整数'],
  ['5', 12, ''],
  ['11.5', 12, ''],
  ['13', 12, '您已超出可提现金额！'],
  ['12', 12, ''],
])('answers a withdrawal of %o out of %i yuan with "%s"', (typed, most, fault) =>
  expect(amountFault(typed, most, false)).toBe(fault),
)
it('sends no fraction from the older pages', () => {
  expect(amountFault('11.5', 12, true)).toBe('请输入大于10的整数')
  expect(amountFault('11', 12, true)).toBe('')
})

it.each([
  [{ wallet: 0, member: 10, voucher: 0 }, 25, 1500],
  [{ wallet: -5, member: 0, voucher: 0 }, 25, 3000],
  [{ wallet: 30, member: 0, voucher: 0 }, 25, 0],
])('of a rent that has come to more than %j a rider owes: %i yuan, %i cents', (rider, payment, owed) =>
  expect(arrears(rider, payment)).toBe(owed),
)

const bike = { paydeposit: 299, hour: 2.1, hourOver: 4, day: 19.9, week: 0, halfmonth: 0, month: 300, mold: 0 } as Meal
const swaps = { paydeposit: 99, month: 30.1, times: 10, mold: 1 } as Meal
it('riding cards cost what the package needs, and only for times that have a price', () => {
  const card = (name: string, describe: string, price: number) => ({ name, describe, price })
  expect(ridingCards(bike)).toEqual([
    card('骑行卡（青云驹）小时卡', '299元预授权 + 2.1元一小时租赁费用', 301.1),
    card('骑行卡（青云驹）日卡', '299元预授权 + 19.9元一天租赁费用', 318.9),
    card('骑行卡（青云驹）月卡', '299元预授权 + 300元一月租赁费用', 599),
  ])
  expect(ridingCards(swaps)).toEqual([card('骑行卡电池10次卡', '99元预授权30.1元可换电10次,', 129.1)])
  expect([needed(bike), needed(swaps)]).toEqual([30110, 12910])
})
it('an e-bike and a battery have rules of their own for the first hour, and the shop tells what follows the last', () => {
  const [hour, day] = rateCard(bike, true)
  expect(hour.describe).toBe('299元预授权(还车秒退)2.1元每小时,超时按4元每小时收费')
  expect(day).toEqual({
    name: '按天封顶计费',
    describe: '299元预授权(还车秒退)一天封顶计费19.9元,超时锁车',
    price: '19.9元/天',
  })
  expect(rateCard({ ...bike, mold: 1 })[0].describe).toBe(
    '299预授权（退车秒还）,一小时封顶计费2.1元，超时收费4元每小时',
  )
})
