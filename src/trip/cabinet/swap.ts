import { storage } from '@/platform/storage'
import type { Door } from './cabinet'

const LOW = 50
/** `own` is the battery that the rider has returned: he isn't offered it again. */
export const doorLabel = ({ batteryPower, batteryNumber }: Door, own: string) =>
  !batteryPower ? '可还' : batteryPower > LOW && batteryNumber !== own ? '可借' : '冻结'
/** Batteries of one voltage replace each other. */
export const fits = (door: Door, type: string) =>
  !!door.batteryType && door.batteryType.slice(0, 2) === type.slice(0, 2)
export const hasBatteryFor = (doors: Door[], type: string, own: string) =>
  doors.some(door => fits(door, type) && doorLabel(door, own) === '可借')

/** Why the rider gets no battery from a door; '' when he does. */
export function refusalOf({ batteryNumber, batteryPower }: Door, own: string) {
  if (!batteryPower) return '当前柜门为空，仅支持归还电池！'
  if (batteryNumber === own) return '这是您归还的电池，请选择其余可借电池！'
  return batteryPower < LOW ? '当前电池电量过低，请选择其余可借电池！' : ''
}

/**
 * How far a swap has come. It is stored, since the rider has no battery at all between the two, and may close the app.
 * Cabinet, door and battery stay together, whatever he taps meanwhile.
 */
export interface Swap {
  /** The battery that the rider rented when he began. */
  old: string
  cabinet: string
  shop: string
  /** The door that was opened for him; missing while it isn't known. */
  door?: string
  /** The battery that he takes from there; missing while he returns his own. */
  battery?: string
  isReturned?: boolean
  /** He took it, and the rental side has refused the change. */
  isRefused?: boolean
}
export const keptSwap = () => storage.get<Swap>('cabinetSwap') || undefined
export const keepSwap = (swap?: Swap) => storage.set('cabinetSwap', swap)

type Step = 'begin' | 'return' | 'choose' | 'take' | 'refused' | 'done'

/** The step at which a rider continues, by the battery that he rents now and the doors of the cabinet. */
export function stepOf(swap: Swap | undefined, own: string, cabinet: string, doors: Door[]): Step {
  if (swap?.battery === own) return 'done'
  const isHis = swap?.old === own
  if (isHis && swap.battery) return swap.isRefused ? 'refused' : 'take'
  // a battery that was returned at another cabinet counts, and on another phone only the door tells
  if ((isHis && swap.isReturned) || doors.some(({ batteryNumber }) => batteryNumber === own)) return 'choose'
  return isHis && swap.door && swap.cabinet === cabinet ? 'return' : 'begin'
}
