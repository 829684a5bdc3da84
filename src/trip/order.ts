import { complete } from '@/shell/api/answer'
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
export interface RentalOrder {
  id: string
  state: number
  dtype: number
  btype: number
  /** The shop, the package, its price and its deposit. */
  mshop: string
  meal: string
  paymeal: number
  meal_paydeposit: number
  /** In hours. */
  service_time: number
  settlementpayment: number
  /** The device. */
  number: string
  creattime: string
  opentime: string
  /** When it was frozen or given back. */
  settementtime: string
  /** Prices of the package. */
  [price: string]: string | number
}

export const readOrder = (order: RentalOrder): RentalOrder =>
  complete(order, {
    numbers: ['state', 'dtype', 'btype', 'paymeal', 'meal_paydeposit', 'service_time', 'settlementpayment'],
    texts: ['id', 'mshop', 'meal', 'number', 'creattime', 'opentime', 'settementtime'],
  })

export const isWaiting = ({ state }: RentalOrder) => state === PLACED
export const isRunning = ({ state }: RentalOrder) => state === IN_USE || state === FROZEN

/** The page of a rented device, also while it is frozen. Each generation has its own, also where both are listed. */
export function devicePage(order: RentalOrder) {
  const { pages } = rentalOf(order)
  const [bike, battery] = order.state === FROZEN ? [pages.frozenBike, pages.frozenBattery] : [pages.bike, pages.battery]
  return order.dtype === BIKE ? bike : battery
}
