import { id, list, number, record, text, type Read } from '@/shell/api/record'
import { orNotice } from '@/shell/api/refused'
import { tripCall } from '@/shell/api/tripCall'

/** A package that a shop rents out. Prices are in yuan, 0 when it has none. */
export const Meal = record({
  id,
  batteryType: text,
  /** Of packages by the month with a battery: 1 battery alone, 2 with an e-bike. */
  mold: number,
  paydeposit: number,
  hour: number,
  hourOver: number,
  day: number,
  dayOver: number,
  week: number,
  halfmonth: number,
  month: number,
  /** The vehicle's share of a month. */
  frame: number,
  /** Battery swaps, and what they cost. */
  times: number,
  price: number,
})
/** `shop` is the one that the package was loaded from, and gets the order. */
export type Meal = Read<typeof Meal> & { shop?: string | number }

/** Types of packages: e-bikes, batteries with and without one, and battery swaps. */
export const BIKES = 1
export const BATTERIES = 2
export const SWAPS = 6

const Meals = list(Meal)
export async function mealsOf(shop: string | number, type: number, lost?: string): Promise<Meal[]> {
  const meals = await tripCall('/meal/selectMealByShopId', { shopId: shop, type }, { lost }).then(Meals)
  return meals.map(meal => ({ ...meal, shop }))
}
/** The same, but when the shop refuses, the rider is told and the page goes on without them. */
export const askForMeals = (shop: string | number, type: number, lost?: string) =>
  mealsOf(shop, type, lost).catch(orNotice())

/** A shop's packages by type, undefined where it refuses them. */
export type MealsByType = Map<number, Meal[] | undefined>
export async function mealsByType(types: number[], ask: (type: number) => ReturnType<typeof askForMeals>) {
  const meals: MealsByType = new Map()
  await Promise.all(types.map(async type => meals.set(type, await ask(type))))
  return meals
}

/** The package of an order. */
export const askForMeal = (mealId: string | number) => tripCall('/meal/selectMealById', { mealId }).then(Meal)
