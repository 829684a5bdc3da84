import { expect, it } from 'vitest'
import type { Meal } from '../meals'
import { periods, rentalKinds } from '../packages/packages'
import { lengthsOf, rowsOf, typedAmount } from './renewal'

it.each([
  ['12.5', 12.5],
  ['0.01', 0.01],
  ['0', undefined],
  ['12.345', undefined],
  ['1e3', undefined],
  ['12元', undefined],
])('reads the amount %s as %s', (text, amount) => expect(typedAmount(text)).toBe(amount))

it('offers the packages of a tab with the chosen battery, as far as the shop has them', () => {
  const meal = (id: number, batteryType: string, more: Partial<Meal>) => ({ id, batteryType, ...more }) as Meal
  const meals = new Map([
    [8, [meal(1, '48V', { hour: 5, day: 0 }), meal(2, '60V', { hour: 6, day: 12 })]],
    [9, [meal(5, '', { hour: 8 })]],
    [2, [meal(3, '60V', { mold: 2, month: 300 }), meal(4, '60V', { mold: 1, month: 150 })]],
  ])
  const offered = (kind: number, type?: string) =>
    rowsOf(meals, rentalKinds[kind], type).map(row => [periods[row.period].name, row.meal.id])
  expect(offered(1, '60V')).toEqual([
    ['分时', 2],
    ['日租', 2],
    ['包月', 4],
  ])
  expect(offered(1, '48V')).toEqual([['分时', 1]])
  expect(offered(2, '60V')).toEqual([
    ['分时', 5],
    ['包月', 3],
  ])
  expect(offered(0)).toEqual([])
  const [, , month] = rowsOf(meals, rentalKinds[1], '60V')
  expect(lengthsOf(month).slice(0, 2)).toEqual(['点击设置包月数', '1个月'])
})
