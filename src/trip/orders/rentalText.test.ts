import { beforeAll, expect, test, vi } from 'vitest'
import { RentalOrder } from '../order'
import { canCancel, pendingLeft, pricesOf, rulesOf, stateOf, waitLeft } from './rentalText'

test.each([
  [1, 0, 'wait 待绑电池', true],
  [1, 1, 'done 已完成', false],
  [2, 1, 'wait 待绑电池', true],
  [2, 1, 'done 已完成', false, true],
  [2, 2, 'done 使用中', false],
  [1, 3, 'act 冻结中', false],
  [2, 5, 'done 已完成', false],
])(
  'an order of kind %i in state %i reads %s, and can be cancelled: %s',
  (dtype, state, text, cancel, isOlder = false) => {
    const order = { dtype, state } as RentalOrder
    expect([stateOf(order, isOlder).join(' '), canCancel(order, isOlder)]).toEqual([text, cancel])
  },
)

const prices = { hour: 2.5, hour_over: '3.5', day: 19.9, day_over: 3, week: 105, halfmonth: 179, month: 299 }
const monthly = '使用时长越多优惠越多，每月封顶299元。'
test.each([
  [2, 5, {}, '2.5元/小时，超时按3.5元/小时收取，预授权200元，当前套餐下单5小时后，按3.5元/小时收取'],
  [3, 72, {}, '19.9元/天，超时按3元/小时收取，预授权200元，当前套餐下单3天后，按3元/小时收取'],
  [0, 720, {}, `预授权200元，2.5元/小时，19.9元/天，105元/星期，179元/15天，299元/每月。${monthly}`],
  [0, 720, { hour: '', day: '' }, `预授权200元，105元/星期，179元/15天，299元/每月。${monthly}`],
  [0, 168, { month: null }, '预授权200元，2.5元/小时，19.9元/天，105元/星期，179元/15天。使用时长越多优惠越多。'],
  [1, 24, {}, ''],
])('a package of kind %i for %i hours with %j is charged by its rules', (btype, service_time, gaps, text) =>
  expect(rulesOf(RentalOrder({ btype, service_time, meal_paydeposit: 200, ...prices, ...gaps })!)).toBe(text),
)

test('an older order is charged without a word on its deposit', () =>
  expect(pricesOf(RentalOrder({ ...prices, week: null })!)).toBe(
    `2.5元/小时,19.9元/天,179元/15天,299元/每月。${monthly}`,
  ))

/** Orders tell China's time, and phones are elsewhere too. */
beforeAll(() => {
  vi.stubEnv('TZ', 'Asia/Tokyo')
  return () => void vi.unstubAllEnvs()
})
const now = Date.parse('2027-03-05T10:00:30+08:00')
test.each([
  ['2027-3-5 10:00:00', 30000],
  ['2027-03-05 09:59:30', 0],
  ['2027-03-05 11:00:00', 60000],
  ['', 0],
])('after an order at %s the shop still has %i ms', (time, left) => expect(waitLeft(time, now)).toBe(left))

test.each([
  ['2027-01-01 08:00:00', 1000],
  ['2027-01-01 07:59:59', 0],
  // the phone's clock is behind
  ['2027-01-01 09:00:00', 1200000],
  ['', 1200000],
])('at 08:19:59 the shop still has for an older order of %s so many milliseconds: %i', (creattime, left) =>
  expect(pendingLeft({ creattime } as RentalOrder, Date.parse('2027-01-01T08:19:59+08:00'))).toBe(left),
)
