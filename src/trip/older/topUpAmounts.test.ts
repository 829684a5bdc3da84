import { expect, it, vi } from 'vitest'
import type { Meal } from '../meals'

vi.mock('@/shell/rental/tripCall', () => ({}))
vi.mock('@/shell/page/dialogs', () => ({}))
const { amountsFor, renewals, usualAmounts } = await import('./topUpAmounts')

const [bike, battery, , swaps] = renewals
const month = { month: 139, halfmonth: 83, week: 49, day: 9.9, hour: 1.5, paydeposit: 100 } as Meal
const ofBike = [500, 139, 83, 49, 9.9, 1.5, 100, 10]

it.each([
  [bike, [month], usualAmounts, ofBike],
  [bike, [], usualAmounts, usualAmounts],
  [battery, [month], ofBike, [139, 83, 49, 9.9]],
  [battery, [], ofBike, ofBike],
  // each costs its price and its deposit; there may be more of them than amounts
  [swaps, [{ month: 0.1, paydeposit: 0.2 } as Meal, month], ofBike, [0.3, 239, 83, 49, 9.9, 1.5, 100, 10]],
  [swaps, [month, month], [50], [239]],
])('for %o with the packages %j the amounts %j become %j', (kind, meals, earlier, amounts) =>
  expect(amountsFor(kind, meals, earlier)).toEqual(amounts),
)
