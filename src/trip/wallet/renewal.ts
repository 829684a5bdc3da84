import type { Meal } from '../meals'
import { monthlyOf, periods, rentalKinds, rentFor, type RentalKind } from '../packages/packages'

export const tabs = ['租车', '租电池', '租车+电池']
export const chargeList = [300, 100, 50, 10, 5]

/** What a shop rents out, by the type of its packages. */
export type MealsByType = Map<number, Meal[]>
export const mealTypes = [...new Set(rentalKinds.flatMap(({ short, long }) => [short, long]))]

/** A package whose price can be topped up, by its place in `periods`. */
export interface MealRow {
  period: number
  meal: Meal
}

/**
 * The packages of a tab: by the hour, by the day and by the month, as far as the shop has them. One that names no
 * battery goes with any.
 */
export function rowsOf(meals: MealsByType, kind: RentalKind, batteryType?: string): MealRow[] {
  const find = (list: Meal[]) => list.find(meal => !batteryType || ['', batteryType].includes(meal.batteryType))
  const [short, long] = [find(meals.get(kind.short) ?? []), find(monthlyOf(meals.get(kind.long), kind))]
  return [short, short, long].flatMap((meal, period) =>
    meal && rentFor(meal, period, periods[period].unit).price ? [{ period, meal }] : [],
  )
}

/** How often a package can be topped up at once, under the prompt. Shorter ones than its unit are no renewal. */
export const lengthsOf = ({ period }: MealRow) => [
  periods[period].prompt,
  ...periods[period].rows.filter(text => parseInt(text)),
]

/** An amount as somebody types it: above 0, and to the cent. Nothing for anything else. */
export const typedAmount = (text: string) =>
  /^(\d+\.?\d{0,2}|\.\d{1,2})$/.test(text) && Number(text) > 0 ? Number(text) : undefined
