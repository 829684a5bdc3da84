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
  /** 1: its lock also hears Bluetooth. */
  bluetooth: number
  /** When the charge was measured. */
  batteryUpdateTime: string
  lat: string
  lng: string
  /** Set when it may be swapped at a cabinet. */
  batteryLabel?: string | number
  /** 1: somebody rents it. */
  batterySourceType?: string | number
  /** 0: charges slowly. */
  pleasant?: number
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

export const onlineWords: Record<string, string> = { off: '离线', on: '在线', run: '运动中' }

/** By which road a command reaches a battery. */
export const hearsBluetoothOnly = ({ online, bluetooth }: Battery) => online === 'off' && bluetooth === 1

/** What a code on a battery, a vehicle or a cabinet says after one of its keys, wherever in the text that stands. */
export const valueIn = (text: string, key: string) => (text.split(`${key}=`)[1] ?? '').split(/[&#]/)[0].trim()

/** E-bikes of the brand can be locked from here; other vehicles are only known by their plate. */
export const isBrandVehicle = (code: string) => /^code-zvq(ddc|new)/.test(code)
