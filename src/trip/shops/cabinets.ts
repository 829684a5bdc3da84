import type { RentalShop } from '@/shell/store/riderSession'
import type { NearDevice } from './nearDevices'

export interface CabinetRow extends NearDevice {
  shop?: RentalShop
  /** The way there by car, in metres; missing where there is none. */
  metres?: number
}

/** The nearest first. Whoever can't be reached by car comes last, and all others keep their order. */
export const byDistance = (rows: CabinetRow[]) =>
  [...rows].sort((one, other) => (one.metres ?? Infinity) - (other.metres ?? Infinity) || 0)

/** 1234 m read 1.23km. */
export const kmText = (metres?: number) => (metres === undefined ? '' : `${(metres / 1000).toFixed(2)}km`)
