import { number, record, text, type Read } from '@/shell/api/record'
import { rentalOf } from '@/shell/session/rentals'

// Kinds and states are numbers of the rental side.

/** What is rented. */
export const BIKE = 1
export const BATTERY = 2

/** How an order counts its time. */
export const BY_HOUR = 2
export const BY_DAY = 3
export const BY_MONTH = 0

/** What has become of it. Above these it is finished. */
export const PLACED = 0
/** The shop has yet to hand out the battery. */
export const TAKEN = 1
export const IN_USE = 2
export const FROZEN = 3

/** A rented e-bike or battery, or the wait for one. Sums are in yuan. */
export const RentalOrder = record({
  id: text,
  state: number,
  dtype: number,
  btype: number,
  /** The shop that handed out the device, the one that took the order, the package, its price and its deposit. */
  shop: text,
  mshop: text,
  meal: text,
  paymeal: number,
  meal_paydeposit: number,
  /** In hours. */
  service_time: number,
  settlementpayment: number,
  /** The device, and the vehicle that a battery is linked to. */
  number: text,
  mutual_bind_number: text,
  creattime: text,
  opentime: text,
  /** When it was frozen or given back. */
  settementtime: text,
  /** Prices of the package, 0 where it has none. */
  hour: number,
  hour_over: number,
  day: number,
  day_over: number,
  week: number,
  halfmonth: number,
  month: number,
})
export type RentalOrder = Read<typeof RentalOrder>

export const isWaiting = ({ state }: RentalOrder) => state === PLACED
export const isRunning = ({ state }: RentalOrder) => state === IN_USE || state === FROZEN

/** The page of a rented device, also while it is frozen. Each generation has its own, also where both are listed. */
export function devicePage(order: RentalOrder) {
  const { pages } = rentalOf(order)
  const [bike, battery] = order.state === FROZEN ? [pages.frozenBike, pages.frozenBattery] : [pages.bike, pages.battery]
  return order.dtype === BIKE ? bike : battery
}
