import { complete, listOf } from '@/shell/api/answer'
import { $http } from '@/shell/api/tripRequest'
import type { DevicePlace } from './device'

/** What an e-bike tells of itself. */
export interface Bike extends DevicePlace {
  /** "on", or "off" when the network doesn't reach it. */
  online: string
  /** In km/h. */
  speed: number
  /** When it told this. */
  hbTime: string
}

/** Nothing when it doesn't tell; `msg` is why. */
export async function askForBike(scanCode: string, lost?: string) {
  const { ok, msg, data } = await $http('/bike/getBikePosition', { scanCode }, { method: 'GET', lost })
  const [bike] = listOf<Bike>(data)
  return ok && bike
    ? { msg, bike: complete(bike, { numbers: ['speed'], texts: ['online', 'hbTime'] }) }
    : { msg: ok ? '获取位置失败' : msg }
}
