import { shallowRef } from 'vue'
import { id, list, number, type Read, record, text } from '@/shell/api/record'
import type { Page } from '@/shell/page/page'
import { tripCall } from '@/shell/rental/tripCall'

/** A package that a shop rents out. Prices are in yuan, 0 when it has none. */
export const Meal = record({
  id,
  batteryType: text,
  /** Of packages by the month: 1 battery alone, 2 with an e-bike, 0 the e-bike alone. */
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
  // the server's records of e-bikes may have a `mold` too, which means nothing
  return meals.map(meal => ({ ...meal, shop, mold: type === BIKES ? 0 : meal.mold }))
}

/** A shop's packages by type. A list that couldn't be loaded is missing. */
export type MealsByType = Map<number, Meal[]>

/** The packages of a shop on a page. When a list fails, the page says why and loads it again the next time. */
export function useMeals({ loadPart }: Page, types: number[]) {
  const meals = shallowRef<MealsByType>()
  let from: string | number | undefined
  async function findMeals(shop: string | number) {
    if (shop !== from) meals.value = undefined
    from = shop
    const found: MealsByType = new Map()
    const missing = types.filter(type => !meals.value?.has(type))
    await Promise.all(missing.map(type => loadPart(async () => found.set(type, await mealsOf(shop, type)))))
    // another shop may have been chosen meanwhile
    if (shop === from && found.size) meals.value = new Map([...found, ...(meals.value ?? [])])
  }
  return { meals, findMeals }
}

/** The package of an order. */
export const askForMeal = (mealId: string | number) => tripCall('/meal/selectMealById', { mealId }).then(Meal)
