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
 * How far a swap has come. It is stored, since the rider may have no battery at all between the two halves, and may close
 * the app.
 */
export interface Swap {
  /** The battery that the rider rented when he began. */
  old: string
  /** The cabinet to which he returns it, and the door that was opened for that; missing while it isn't known. */
  cabinet?: string
  door?: string
  isReturned?: boolean
  /** The battery that he takes for it. */
  chosen?: ChosenBattery
}
/** Its door, cabinet and shop stay with it, whatever the rider does meanwhile. */
export interface ChosenBattery {
  battery: string
  cabinet: string
  shop: string
  door: string
  /** He took it, and the rental side has refused the change. */
  isRefused?: boolean
}
export const keptSwap = () => storage.get<Swap>('cabinetSwap') || undefined
export const keepSwap = (swap?: Swap) => storage.set('cabinetSwap', swap)

type Step = 'begin' | 'return' | 'choose' | 'take' | 'refused' | 'done'

/** The step at which a rider continues, by the battery that he rents now and the doors of the cabinet. */
export function stepOf(swap: Swap | undefined, own: string, cabinet: string, doors: Door[]): Step {
  if (swap?.chosen?.battery === own) return 'done'
  const his = swap?.old === own ? swap : undefined
  if (his?.chosen) return his.chosen.isRefused ? 'refused' : 'take'
  // a battery that was returned at another cabinet counts, and on another phone only the door tells
  if (his?.isReturned || (own && doors.some(({ batteryNumber }) => batteryNumber === own))) return 'choose'
  return his?.door && his.cabinet === cabinet ? 'return' : 'begin'
}
