import { cents, yuan } from '@/shell/text/money'
import type { Meal } from '../meals'
import { BATTERY, BIKE, BY_DAY, BY_HOUR, BY_MONTH } from '../order'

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
  /** With which orders its own are listed. */
  dtype: number
  type: number
  picture: string
  line: string
  /** How many of the rider's orders are looked at before he may rent. */
  orders: number
}

/** An e-bike with its battery. */
export const WITH_BIKE = 3

export const rentalKinds: RentalKind[] = [
  {
    path: 'trip/pages/rentCarMeal/rentCarMeal',
    mealName: '租车套餐',
    thing: '租车',
    short: 7,
    long: 1,
    dtype: BIKE,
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
    dtype: BATTERY,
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
    dtype: BATTERY,
    type: WITH_BIKE,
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
  { name: '分时', btype: BY_HOUR, unit: '1小时', ...rows('点击设置小时数', 23, '小时') },
  { name: '日租', btype: BY_DAY, unit: '1天', ...rows('点击设置天数', 31, '天') },
  { name: '包月', btype: BY_MONTH, unit: '1个月', ...rows('点击设置包月数', 12, '个月', '一星期', '半个月') },
]
/** Places among them. */
export const HOURLY = 0
export const DAILY = 1
export const MONTHLY = 2

/** A length of rent: `text` is a row of the tab, or its unit. The price is 0 where the package has none. */
export function rentFor(meal: Meal, tab: number, text: string) {
  const times = parseInt(text) || 1
  const [unit, hours] =
    tab === HOURLY
      ? [meal.hour, times]
      : tab === DAILY
        ? [meal.day, 24 * times]
        : text === '一星期'
          ? [meal.week, 168]
          : text === '半个月'
            ? [meal.halfmonth, 360]
            : [meal.month, 720 * times]
  return { price: yuan(cents(unit) * times), hours }
}

/** The lengths of a tab that a package has a price for. */
export const lengthsFor = (meal: Meal, tab: number) => periods[tab].rows.filter(text => rentFor(meal, tab, text).price)

/** The battery swaps that go with a battery: bought ones, or three as a gift. */
export type Swaps = Meal | 'free' | undefined

/** What the order page is told of a package. The texts are those that servers and stored orders have. */
export interface OrderSummary {
  uid: number | string
  mshop: number | string
  meal: number | string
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

export function summaryOf(choice: Choice, uid: number | string): OrderSummary {
  const { kind, meal, tab, text, swaps } = choice
  const { price, hours } = rentFor(meal, tab, text)
  const summary: OrderSummary = {
    uid,
    mshop: meal.shop!,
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
  if (kind.dtype === BIKE) return summary
  summary.overpay = tab === MONTHLY ? '' : String(tab === DAILY ? meal.dayOver : meal.hourOver)
  if (swaps === 'free') return { ...summary, chargeTimes: '赠送3次', chargePrice: 0 }
  if (!swaps) return summary
  return {
    ...summary,
    chargeTimes: String(swaps.times),
    chargePrice: String(swaps.price),
    charrgeId: String(swaps.id),
    mealName: kind.type !== WITH_BIKE ? `租电池${swaps.batteryType}套餐` : kind.mealName,
  }
}

/** What the person is to confirm. */
export function summaryText({ kind, meal, tab, text, swaps }: Choice) {
  const words = `您所选择${kind.mealName}时间为${text},共花费${rentFor(meal, tab, text).price}元`
  if (kind.dtype === BIKE) return words
  if (swaps === 'free') return `${words}!选择了赠送3次换电!`
  return `${words}!${swaps ? `选择了${swaps.price}元${swaps.times}次换电!` : ''}`
}

/** What an order comes to, in cents. */
export const totalOf = ({ meal_paydeposit, paymeal, chargePrice }: OrderSummary) =>
  cents(meal_paydeposit) + cents(paymeal) + cents(chargePrice)
