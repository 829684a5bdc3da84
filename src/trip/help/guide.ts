import type { Meal } from '../meals'
import { rentalKinds } from '../packages/packages'

/** A shop's prices for one kind of package: by the hour and day, and by the month. */
export interface Prices {
  name: string
  short?: Meal
  long?: Meal
}

/** Picks the first package of each kind as an example. `meals` has the shop's packages by type. */
export const guideOf = (meals: Map<number, Meal[] | undefined>): Prices[] =>
  rentalKinds.map(({ mealName, short, long, mold }) => ({
    name: mealName,
    short: meals.get(short)?.[0],
    long: meals.get(long)?.find(meal => !mold || meal.mold === mold),
  }))
