import { storage } from '@/platform/storage'

/** A door of a swap cabinet, and the battery behind it. */
export interface Door {
  lockNumber: string
  /** '' behind an empty door, as is the type. */
  batteryNumber: string
  /** In percent. */
  batteryPower: number
  batteryType: string
}

const LOW = 50
/** `own` is the battery that the rider has given back: he isn't offered it again. */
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
 * How far a swap has come. It outlives the page and the app, since between two batteries a rider has none. Cabinet, door
 * and battery stay together, whatever is tapped meanwhile.
 */
export interface Swap {
  /** The battery that the rider rented when he began. */
  old: string
  cabinet: string
  shop: string
  /** The door that was opened for him. Missing while the cabinet hasn't said which. */
  door?: string
  /** What he takes from behind it; missing while he gives back. */
  battery?: string
  isReturned?: boolean
  /** He took it, and the rental side doesn't let him have it. */
  isRefused?: boolean
}
export const keptSwap = () => storage.get<Swap>('cabinetSwap') || undefined
export const keepSwap = (swap?: Swap) => storage.set('cabinetSwap', swap)

type Step = 'begin' | 'return' | 'choose' | 'take' | 'refused' | 'done'

/** Where a rider goes on who opens a cabinet, by the battery that he rents now and the doors there. */
export function stepOf(swap: Swap | undefined, own: string, cabinet: string, doors: Door[]): Step {
  if (swap?.battery === own) return 'done'
  const isHis = swap?.old === own
  if (isHis && swap.battery) return swap.isRefused ? 'refused' : 'take'
  // a battery that he gave back elsewhere stays given back, and another phone learns it from the door
  if ((isHis && swap.isReturned) || doors.some(({ batteryNumber }) => batteryNumber === own)) return 'choose'
  return isHis && swap.door && swap.cabinet === cabinet ? 'return' : 'begin'
}
