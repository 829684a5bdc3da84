import { complete, listOf } from '@/shell/api/answer'
import { notice } from '@/shell/page/dialogs'
import { $http } from '@/shell/api/tripRequest'

/** What a shop rents out, at which price. Prices are in yuan; 0 is none. */
export interface Meal {
  id: number
  /** The shop that was asked for it, and gets the order. */
  shop?: string | number
  batteryType: string
  /** Of packages by the month with a battery: 1 battery alone, 2 with an e-bike. */
  mold: number
  paydeposit: number
  hour: number
  hourOver: number
  day: number
  dayOver: number
  week: number
  halfmonth: number
  month: number
  /** The vehicle's share of a month. */
  frame: number
  /** Battery swaps, and what they cost. */
  times: number
  price: number
}

const numbers: (keyof Meal)[] = [
  'mold',
  'paydeposit',
  'hour',
  'hourOver',
  'day',
  'dayOver',
  'week',
  'halfmonth',
  'month',
  'frame',
  'times',
  'price',
]

/** Types of packages: e-bikes, batteries with and without one, and battery swaps. */
export const BIKES = 1
export const BATTERIES = 2
export const SWAPS = 6

const readMeal = (meal: Meal) => complete(meal, { numbers, texts: ['batteryType'] })

export async function mealsOf(shop: string | number, type: number, lost?: string) {
  const { ok, msg, data } = await $http('/meal/selectMealByShopId', { shopId: shop, type }, { lost })
  return { ok, msg, meals: ok ? listOf<Meal>(data).map(meal => ({ ...readMeal(meal), shop })) : [] }
}
/** The packages of one type. Nothing when the shop refuses, which the person was then told. */
export async function askForMeals(shopId: string | number, type: number, lost?: string) {
  const { ok, msg, meals } = await mealsOf(shopId, type, lost)
  if (ok) return meals
  notice(msg)
}

/** The package of an order. Nothing when the rental side doesn't tell. */
export async function askForMeal(mealId: unknown) {
  const { ok, data } = await $http<Meal | null>('/meal/selectMealById', { mealId })
  return ok && data ? readMeal(data) : undefined
}
