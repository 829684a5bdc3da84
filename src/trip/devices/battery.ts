import { complete } from '@/shell/api/answer'
import { $http } from '@/shell/api/tripRequest'

/** What a battery tells of itself. */
export interface Battery {
  batteryId: string
  batteryType: string
  /** In percent. */
  electricity: number
  /** In degrees. */
  temp: number
  /** "on", "run" while it moves, or "off" when the network doesn't reach it. */
  online: string
  /** Whether its lock also hears Bluetooth. */
  bluetooth: number
  /** When the charge was measured. */
  batteryUpdateTime: string
  lat: string
  lng: string
  /** Set when it may be swapped at a cabinet. */
  batteryLabel?: string | number
  /** Whether somebody rents it; missing while nobody knows. */
  batterySourceType?: string | number
  /** 0: charges slowly. */
  pleasant?: number
  /** How far it lasts, in kilometres, and how fast it moves. */
  mileage?: number | string
  speed?: number | string
  /** 33 and 68 name the makes of batteries that don't go with the rider's own. */
  isNormal?: number | string
}

export async function askForBattery(batteryId: string) {
  const { ok, msg, data } = await $http<Battery | null>('/battery/selectByBatteryId', { batteryId }, { method: 'GET' })
  const battery =
    ok && data?.batteryId
      ? complete(data, {
          numbers: ['electricity', 'temp', 'bluetooth'],
          texts: ['batteryId', 'batteryType', 'online', 'batteryUpdateTime', 'lat', 'lng'],
        })
      : undefined
  return { ok, msg, battery }
}

const HAS_BLUETOOTH = 1
export const hasBluetooth = ({ bluetooth }: Battery) => bluetooth === HAS_BLUETOOTH
const RENTED = 1
export const isRented = ({ batterySourceType }: Battery) => Number(batterySourceType) === RENTED

export const onlineWords: Record<string, string> = { off: '离线', on: '在线', run: '运动中' }

/** By which road a command reaches a battery. */
export const hearsBluetoothOnly = (battery: Battery) => battery.online === 'off' && hasBluetooth(battery)
