import type { Meal, MealsByType } from '../meals'
import { monthlyOf, periods, type RentalKind, rentFor } from '../packages/packages'

export const tabs = ['租车', '租电池', '租车+电池']
export const chargeList = [300, 100, 50, 10, 5]

/** A package whose price can be topped up. `period` is an index into `periods`. */
export interface MealRow {
  period: number
  meal: Meal
}

/**
 * The packages of a tab by the hour, day and month, if the shop has them. One without a battery type fits any battery.
 */
export function rowsOf(meals: MealsByType, kind: RentalKind, batteryType?: string): MealRow[] {
  const find = (list: Meal[]) => list.find(meal => !batteryType || ['', batteryType].includes(meal.batteryType))
  const [short, long] = [find(meals.get(kind.short) ?? []), find(monthlyOf(meals.get(kind.long), kind))]
  return [short, short, long].flatMap((meal, period) =>
    meal && rentFor(meal, period, periods[period].unit).price ? [{ period, meal }] : [],
  )
}

/** The prompt and the periods for which a package can be renewed. Shorter ones than its unit are left out. */
export const lengthsOf = ({ period }: MealRow) => [
  periods[period].prompt,
  ...periods[period].rows.filter(text => parseInt(text)),
]

/** Parses a typed amount: positive, with two decimals at most. Undefined for anything else. */
export const typedAmount = (text: string) =>
  /^(\d+\.?\d{0,2}|\.\d{1,2})$/.test(text) && Number(text) > 0 ? Number(text) : undefined
