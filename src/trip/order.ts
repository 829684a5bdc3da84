import { number, type Read, type Reader, record, text } from '@/shell/api/record'
import { rentalOf } from '@/shell/rental/rentals'

// The numbers are the rental side's.

/** What is rented. */
export const BIKE = 1
export const BATTERY = 2

/** The unit of time that an order is charged by. */
export const BY_HOUR = 2
export const BY_DAY = 3
export const BY_MONTH = 0

/** States of an order. Higher ones are finished. */
export const PLACED = 0
/** Accepted, but the shop hasn't handed out the battery yet. */
export const TAKEN = 1
export const IN_USE = 2
export const FROZEN = 3

/** The number of a device, '' for none, which the server may write as "undefined". */
const device: Reader<string> = sent => (sent === 'undefined' ? '' : text(sent))

/** An order of an e-bike or a battery. Sums are in yuan. */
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
  number: device,
  mutual_bind_number: device,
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

/** The page of a rented device. It depends on the generation of the order and on whether that is frozen. */
export function devicePage(order: RentalOrder) {
  const { pages } = rentalOf(order)
  const [bike, battery] = order.state === FROZEN ? [pages.frozenBike, pages.frozenBattery] : [pages.bike, pages.battery]
  return order.dtype === BIKE ? bike : battery
}
