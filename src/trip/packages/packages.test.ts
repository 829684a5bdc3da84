import { expect, it } from 'vitest'
import type { Meal } from '../meals'
import { lengthsFor, MONTHLY, rentalKinds, rentFor, summaryOf, summaryText, totalOf } from './packages'

const meal = {
  id: 301,
  shop: 1001,
  batteryType: '60V20Ah',
  paydeposit: 200,
  hour: 2.1,
  hourOver: 3,
  day: 19.9,
  dayOver: 2,
  week: 70,
  halfmonth: 120,
  month: 199.9,
} as Meal
const [car, battery, both] = rentalKinds

it.each([
  [0, '1小时', 2.1, 1],
  [0, '3小时', 6.3, 3],
  [1, '12天', 238.8, 288],
  [2, '一星期', 70, 168],
  [2, '半个月', 120, 360],
  [2, '3个月', 599.7, 2160],
  [0, '点击设置小时数', 0, 0],
])('on tab %i %s cost %s yuan and last %i hours', (tab, text, price, hours) => {
  expect(rentFor(meal, tab, text)).toEqual({ price, hours })
})

it('can be rented by the month for every length that has a price', () => {
  expect(lengthsFor({ ...meal, month: 0 }, MONTHLY)).toEqual(['一星期', '半个月'])
  expect(lengthsFor({ ...meal, week: 0, halfmonth: 0 }, MONTHLY).slice(0, 2)).toEqual(['1个月', '2个月'])
  expect(lengthsFor({ ...meal, week: 0, halfmonth: 0, month: 0 }, MONTHLY)).toEqual([])
})

const swaps = { id: 7, times: 10, price: 29.9, batteryType: '60V20Ah' } as Meal
it.each([
  [car, undefined, { mealName: '租车套餐' }, 219.9, '您所选择租车套餐时间为1天,共花费19.9元'],
  [
    battery,
    swaps,
    { mealName: '租电池60V20Ah套餐', overpay: '2', chargeTimes: '10', chargePrice: '29.9', charrgeId: '7' },
    249.8,
    '您所选择租电池套餐时间为1天,共花费19.9元!选择了29.9元10次换电!',
  ],
  [
    both,
    'free',
    { mealName: '租车+电池套餐', chargeTimes: '赠送3次', chargePrice: 0 },
    219.9,
    '您所选择租车+电池套餐时间为1天,共花费19.9元!选择了赠送3次换电!',
  ],
] as const)('sums up choice %#', (kind, added, fields, total, text) => {
  const choice = { kind, meal, tab: 1, text: '1天', swaps: added }
  const summary = summaryOf(choice, 5)
  expect(summary).toMatchObject({
    uid: 5,
    mshop: 1001,
    meal: 301,
    btype: 3,
    serviceTime: 24,
    showmonth: true,
    ...fields,
  })
  expect(totalOf(summary) / 100).toBe(total)
  expect(summaryText(choice)).toBe(text)
})
