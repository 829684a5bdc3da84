import type { Meal } from '../meals'
import { rentalKinds } from '../packages/packages'

/** What a shop takes for one kind of package: by the hour and day, and by the month. */
export interface Prices {
  name: string
  short?: Meal
  long?: Meal
}

/** Takes one package of each kind as the example, from the shop's packages by their type. */
export const guideOf = (meals: Map<number, Meal[] | undefined>): Prices[] =>
  rentalKinds.map(({ mealName, short, long, mold }) => ({
    name: mealName,
    short: meals.get(short)?.[0],
    long: meals.get(long)?.find(meal => !mold || meal.mold === mold),
  }))
