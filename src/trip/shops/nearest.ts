import { reactive } from 'vue'
import type { Point } from '@/platform/location'
import { type NearDevice, wayTo } from './nearDevices'

/** A device and the distance by road, in metres; missing while it isn't known. */
export type Near = NearDevice & { metres?: number }

const PATIENCE = 2000

/** Sorts devices by the distance by road. Those whose distance isn't known in time come last, and get it later. */
export async function nearestFirst(devices: NearDevice[], here: Point): Promise<Near[]> {
  const line = ({ lng, lat }: NearDevice) => Math.hypot(lng - here.longitude, lat - here.latitude)
  const near = devices.map(device => reactive<Near>({ ...device })).sort((one, other) => line(one) - line(other))
  const ways = near.map(async device => void (device.metres = await wayTo(here, device)))
  await Promise.race([Promise.all(ways), new Promise(resolve => setTimeout(resolve, PATIENCE))])
  return near.sort((one, other) => (one.metres ?? Infinity) - (other.metres ?? Infinity))
}
