import { cents, yuan } from '@/shell/text/money'
import type { Meal } from '../meals'
import { BATTERY, BIKE, BY_DAY, BY_HOUR, BY_MONTH } from '../order'

/** A kind of package: e-bike, battery, or both. */
export interface RentalKind {
  path: string
  mealName: string
  /** Its name in the message that a package is missing. */
  thing: string
  /** The server's types of its packages: by the hour and day, and by the month. */
  short: number
  long: number
  mold?: number
  /** Under which kind its orders are listed. */
  dtype: number
  type: number
  picture: string
  line: string
  /** How many of the rider's orders are checked before he may rent. */
  orders: number
}

/** The `type` of an e-bike with its battery. */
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

/** The types of all of their packages. */
export const mealTypes = [...new Set(rentalKinds.flatMap(({ short, long }) => [short, long]))]

/** Filters the monthly packages of one kind; those with and without an e-bike share a type. */
export const monthlyOf = (long: Meal[] = [], { mold }: RentalKind) => long.filter(meal => !mold || meal.mold === mold)

const rows = (first: string, most: number, unit: string, ...before: string[]) => ({
  prompt: first,
  unit: `1${unit}`,
  rows: [...before, ...Array.from({ length: most }, (_, at) => `${at + 1}${unit}`)],
})

/** The tabs of rental periods, each with its unit and its choices. */
export const periods = [
  { name: '分时', btype: BY_HOUR, hours: 1, ...rows('点击设置小时数', 23, '小时') },
  { name: '日租', btype: BY_DAY, hours: 24, ...rows('点击设置天数', 31, '天') },
  { name: '包月', btype: BY_MONTH, hours: 720, ...rows('点击设置包月数', 12, '个月', '一星期', '半个月') },
]
/** Indexes into `periods`. */
export const DAILY = 1
export const MONTHLY = 2

/** Price and hours of a rental period. `text` is a choice of the tab, or its unit. The price is 0 when there is none. */
export function rentFor(meal: Meal, tab: number, text: string) {
  if (text === '一星期') return { price: meal.week, hours: 168 }
  if (text === '半个月') return { price: meal.halfmonth, hours: 360 }
  // the prompt has no number
  const times = parseInt(text) || 0
  return { price: yuan(cents([meal.hour, meal.day, meal.month][tab]) * times), hours: periods[tab].hours * times }
}

/** The choices of a tab that a package has a price for. */
export const lengthsFor = (meal: Meal, tab: number) => periods[tab].rows.filter(text => rentFor(meal, tab, text).price)

/** The battery swaps that are ordered with a battery; 'free' is a gift of three. */
export type Swaps = Meal | 'free' | undefined

/** The order as it is passed to the next page. Stored orders have the same field names. */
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
  /** The rental period. */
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

/** The question that the rider confirms. */
export function summaryText({ kind, meal, tab, text, swaps }: Choice) {
  const words = `您所选择${kind.mealName}时间为${text},共花费${rentFor(meal, tab, text).price}元`
  if (kind.dtype === BIKE) return words
  if (swaps === 'free') return `${words}!选择了赠送3次换电!`
  return `${words}!${swaps ? `选择了${swaps.price}元${swaps.times}次换电!` : ''}`
}

/** The total of an order, in cents. */
export const totalOf = ({ meal_paydeposit, paymeal, chargePrice }: OrderSummary) =>
  cents(meal_paydeposit) + cents(paymeal) + cents(chargePrice)
