import { cents } from '../../src/shell/text/money.ts'
import { refuse } from '../core/call.ts'
import type { TripController } from './controller.ts'
import { BATTERY_TYPES, findShop, rentalShops } from './shops.ts'

/** A package that a shop rents out. Prices are in yuan. */
export interface Meal {
  id: number
  shopId: string
  /**
   * 7 e-bike by the hour and day, 1 by the month; 8 battery, 9 both by the hour and day; 2 either of them by the month,
   * see `mold`; 6 battery swaps. The older pages know 1, 2 and 6 alone, and rent them by the hour and by swaps.
   */
  type: number
  /** 1 battery, 2 e-bike with battery. E-bikes alone have one that means nothing. */
  mold?: 1 | 2
  batteryType?: string
  paydeposit?: number
  hour?: number
  hourOver?: number
  day?: number
  dayOver?: number
  week?: number
  halfmonth?: number
  month?: number
  /** The vehicle's share of a month. */
  frame?: number
  /** Battery swaps, and what they cost. */
  times?: number
  price?: number
}

const short = (hour: number, day: number, paydeposit: number) => ({
  hour,
  hourOver: hour + 1,
  day,
  dayOver: Math.ceil(day / 8),
  paydeposit,
})
const long = (hour: number, day: number, month: number, paydeposit: number) => ({
  hour,
  hourOver: hour + 1,
  day,
  month,
  halfmonth: Math.round(month * 0.6),
  week: Math.round(month * 0.35),
  paydeposit,
})

let last = 300
const mealsOf = ({ shopId }: { shopId: string }): Meal[] => {
  const meal = (type: number, more: Partial<Meal>): Meal => ({ id: ++last, shopId, type, ...more })
  return [
    meal(7, short(2.5, 19.9, 200)),
    meal(1, { mold: 1, ...long(2.5, 19.9, 299, 200) }),
    ...BATTERY_TYPES.flatMap((batteryType, step) => [
      meal(8, { batteryType, ...short(1.5 + step / 2, 9.9 + 4 * step, 100) }),
      meal(9, { batteryType, ...short(3.5 + step / 2, 28 + 4 * step, 300) }),
      meal(2, { batteryType, mold: 1, ...long(1.5 + step / 2, 9.9 + 4 * step, 139 + 40 * step, 100) }),
      meal(2, { batteryType, mold: 2, ...long(3.5 + step / 2, 28 + 4 * step, 199 + 60 * step, 300), frame: 50 }),
    ]),
    ...(
      [
        [10, 29.9, 1, 100],
        [30, 80, 1, 100],
        [60, 148, 2, 300],
      ] as const
    ).map(([times, price, mold, paydeposit]) => meal(6, { times, price, month: price, mold, paydeposit })),
  ]
}
// the second shop rents no e-bikes by the hour, the third sells no swaps
const missing: Record<string, number> = { 1002: 7, 1003: 6 }
const meals = rentalShops.flatMap(mealsOf).filter(({ shopId, type }) => missing[shopId] !== type)

export const findMeal = (id: number, ...types: number[]) =>
  meals.find(meal => meal.id === id && types.includes(meal.type)) ?? refuse('套餐不存在或已下架')

const MONTHLY_FLAGS: Record<number, keyof Meal> = { 168: 'week', 360: 'halfmonth' }

/** The price of a rental period, in yuan. `kind` 2 counts hours, 3 days, 0 months and parts of one. */
export function priceOf(meal: Meal, kind: number, hours: number) {
  const [price, times] =
    kind === 2
      ? [meal.hour, hours]
      : kind === 3
        ? [meal.day, hours / 24]
        : MONTHLY_FLAGS[hours]
          ? [meal[MONTHLY_FLAGS[hours]], 1]
          : [meal.month, hours / 720]
  if (!price || !Number.isInteger(times) || times < 1) refuse('该租期暂不支持')
  return Number(price) * times
}

const HOURS = { month: 720, halfmonth: 360, week: 168, day: 24, hour: 1 } as const
/**
 * The rent of a package that is paid at the end: by the hour, capped at the price of the next longer period. In cents.
 */
export function runningRent(meal: Meal, hours: number): number {
  // battery swaps have no time limit
  if (meal.type === 6) return cents(meal.month)
  const units = Object.entries(HOURS).filter(([name]) => meal[name as keyof typeof HOURS])
  const rentFrom = (at: number, left: number): number => {
    if (!units[at] || !left) return 0
    const [name, length] = units[at]
    const price = cents(meal[name as keyof typeof HOURS])
    return Math.floor(left / length) * price + Math.min(price, rentFrom(at + 1, left % length))
  }
  return rentFrom(0, hours)
}

export const shopMeals: TripController = {
  '/meal/selectMealById': call => findMeal(call.number('mealId'), 1, 2, 6),
  '/meal/selectMealByShopId'(call) {
    const { shopId } = findShop(call.text('shopId'))
    return meals.filter(meal => meal.shopId === shopId && meal.type === call.number('type'))
  },
}
