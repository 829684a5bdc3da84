import type { Meal, MealsByType } from '../meals'
import { monthlyOf, rentalKinds } from '../packages/packages'

/** A shop's prices for one kind of package: by the hour and day, and by the month. */
interface Prices {
  name: string
  short?: Meal
  long?: Meal
}

/** Picks the first package of each kind as an example. */
export const guideOf = (meals: MealsByType): Prices[] =>
  rentalKinds.map(kind => ({
    name: kind.mealName,
    short: meals.get(kind.short)?.[0],
    long: monthlyOf(meals.get(kind.long), kind)[0],
  }))
