import { flag, number, optional, type Read, record, text } from '@/shell/api/record'
import { tripCall } from '@/shell/rental/tripCall'

const Battery = record({
  batteryId: text,
  batteryType: text,
  /** In percent. */
  electricity: number,
  /** In °C. */
  temp: number,
  /** "on", "run" while it moves, or "off" when the network doesn't reach it. */
  online: text,
  /** Whether its lock also takes commands by Bluetooth. */
  bluetooth: flag,
  /** When the charge was measured. */
  batteryUpdateTime: text,
  lat: text,
  lng: text,
  /** Whether it may be swapped at a cabinet. */
  batteryLabel: Boolean,
  /** Whether somebody rents it; '' while that isn't known. */
  batterySourceType: text,
  /** 0 charges slowly, anything else fast. */
  pleasant: optional(number),
  /** Its range in kilometres, and its speed. */
  mileage: optional(text),
  speed: optional(text),
  /** 33 and 68 are the makes that don't fit the rider's vehicle. */
  isNormal: text,
})
/** What a battery reports of itself. */
export type Battery = Read<typeof Battery>

/** Undefined when the rental side has no such battery. */
export async function askForBattery(batteryId: string) {
  const battery = Battery(await tripCall('/battery/selectByBatteryId', { batteryId }, { method: 'GET' }))
  return battery?.batteryId ? battery : undefined
}

const RENTED = '1'
export const isRented = ({ batterySourceType }: Battery) => batterySourceType === RENTED

export const onlineWords: Record<string, string> = { off: '离线', on: '在线', run: '运动中' }

/** Whether a command reaches its lock by Bluetooth alone. */
export const hearsBluetoothOnly = ({ online, bluetooth }: Battery) => online === 'off' && bluetooth
