import { cents, yuan } from '@/shell/text/money'
import type { Meal } from '../meals'

/** What can be rented, and how the packages are called that rent it. */
export interface RentalKind {
  path: string
  mealName: string
  /** What stands in the words on a missing package. */
  thing: string
  /** The types of its packages by the hour and day, and by the month. */
  short: number
  long: number
  mold?: number
  /** The order is listed with those of e-bikes (1) or of batteries (2). */
  dtype: 1 | 2
  type: 1 | 2 | 3
  picture: string
  line: string
  /** How many of the rider's orders are looked at before he may rent. */
  orders: number
}

export const rentalKinds: RentalKind[] = [
  {
    path: 'trip/pages/rentCarMeal/rentCarMeal',
    mealName: '租车套餐',
    thing: '租车',
    short: 7,
    long: 1,
    dtype: 1,
    type: 1,
    picture: 'meal_car.png',
    orders: 100,
    line: '续航持久，不畏距离',
  },
  {
    path: 'trip/pages/rentBatteryMeal/rentBatteryMeal',
    mealName: '租电池套餐',
    thing: '租电池',
    short: 8,
    long: 2,
    mold: 1,
    dtype: 2,
    type: 2,
    picture: 'meal_barrery.png',
    orders: 10,
    line: '轻松换电，永不断电',
  },
  {
    path: 'trip/pages/rentCarAndBarryMeal/rentCarAndBarryMeal',
    mealName: '租车+电池套餐',
    thing: '租车+电池',
    short: 9,
    long: 2,
    mold: 2,
    dtype: 2,
    type: 3,
    picture: 'meal_car_battery.png',
    orders: 10,
    line: '绿色出行，塔泽丽行',
  },
]

/** The packages by the month of one kind, out of all that a shop has under its type. */
export const monthlyOf = (long: Meal[] = [], { mold }: RentalKind) => long.filter(meal => !mold || meal.mold === mold)

const rows = (first: string, most: number, unit: string, ...before: string[]) => ({
  prompt: first,
  rows: [...before, ...Array.from({ length: most }, (_, at) => `${at + 1}${unit}`)],
})

/** How long something can be rented: each tab with its own lengths. */
export const periods = [
  { name: '分时', btype: 2, unit: '1小时', ...rows('点击设置小时数', 23, '小时') },
  { name: '日租', btype: 3, unit: '1天', ...rows('点击设置天数', 31, '天') },
  { name: '包月', btype: 0, unit: '1个月', ...rows('点击设置包月数', 12, '个月', '一星期', '半个月') },
]
const MONTHLY = 2

/** A length of rent: `text` is a row of the tab, or its unit. The price is 0 where the package has none. */
export function rentFor(meal: Meal, tab: number, text: string) {
  const times = parseInt(text) || 1
  const [unit, hours] =
    tab === 0
      ? [meal.hour, times]
      : tab === 1
        ? [meal.day, 24 * times]
        : text === '一星期'
          ? [meal.week, 168]
          : text === '半个月'
            ? [meal.halfmonth, 360]
            : [meal.month, 720 * times]
  return { price: yuan(cents(unit) * times), hours }
}

/** The battery swaps that go with a battery: bought ones, or three as a gift. */
export type Swaps = Meal | 'free' | undefined

/** What the order page is told of a package. The texts are those that servers and stored orders have. */
export interface OrderSummary {
  uid: number | string
  mshop: number | string
  meal: number
  dtype: number
  type: number
  paymeal: number
  btype: number
  /** In hours. */
  serviceTime: number
  meal_paydeposit: number
  currentMeal: number
  mealName: string
  showweek: boolean
  showHalfmonth: boolean
  showmonth: boolean
  overpay?: string
  chargeTimes?: string
  chargePrice?: string | number
  charrgeId?: string
}

interface Choice {
  kind: RentalKind
  meal: Meal
  tab: number
  /** The length of rent. */
  text: string
  swaps: Swaps
}

export function summaryOf(choice: Choice, uid: number | string, mshop: number | string): OrderSummary {
  const { kind, meal, tab, text, swaps } = choice
  const { price, hours } = rentFor(meal, tab, text)
  const summary: OrderSummary = {
    uid,
    mshop,
    meal: meal.id,
    dtype: kind.dtype,
    type: kind.type,
    paymeal: price,
    btype: periods[tab].btype,
    serviceTime: hours,
    meal_paydeposit: meal.paydeposit,
    currentMeal: tab,
    mealName: kind.mealName,
    showweek: text === '一星期',
    showHalfmonth: text === '半个月',
    showmonth: text !== '一星期' && text !== '半个月',
  }
  if (kind.dtype === 1) return summary
  summary.overpay = tab === MONTHLY ? '' : String(tab ? meal.dayOver : meal.hourOver)
  if (swaps === 'free') return { ...summary, chargeTimes: '赠送3次', chargePrice: 0 }
  if (!swaps) return summary
  return {
    ...summary,
    chargeTimes: String(swaps.times),
    chargePrice: String(swaps.price),
    charrgeId: String(swaps.id),
    mealName: kind.type === 2 ? `租电池${swaps.batteryType}套餐` : kind.mealName,
  }
}

/** What the person is to confirm. */
export function summaryText({ kind, meal, tab, text, swaps }: Choice) {
  const words = `您所选择${kind.mealName}时间为${text},共花费${rentFor(meal, tab, text).price}元`
  if (kind.dtype === 1) return words
  if (swaps === 'free') return `${words}!选择了赠送3次换电!`
  return `${words}!${swaps ? `选择了${swaps.price}元${swaps.times}次换电!` : ''}`
}

/** What an order comes to, in cents. */
export const totalOf = ({ meal_paydeposit, paymeal, chargePrice }: OrderSummary) =>
  cents(meal_paydeposit) + cents(paymeal) + cents(chargePrice)
