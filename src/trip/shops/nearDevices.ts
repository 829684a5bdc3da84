import type { Point } from '@/platform/location'
import { showInMapApp } from '@/platform/otherApps'
import { complete, listOf } from '@/shell/api/answer'
import { $http } from '@/shell/api/tripRequest'

/** A cabinet in which riders swap their batteries, or a charging pile. */
export interface NearDevice {
  deviceId: string
  deviceName: string
  lat: number
  lng: number
  shopId: string | number
}

async function askForDevices(type: number, { latitude, longitude }: Point, lost?: string) {
  const near = { lat: latitude, lng: longitude, limits: 5000, type }
  const { ok, msg, data } = await $http('/device/getDeviceList', near, { lost })
  const devices = listOf<NearDevice>(data).map(device =>
    complete(device, { numbers: ['lat', 'lng'], texts: ['deviceId', 'deviceName'] }),
  )
  return { ok, msg, devices }
}
export const askForCabinets = (here: Point) => askForDevices(2, here)
export const askForPiles = (here: Point) => askForDevices(3, here, '接口突然不见了')

export const placeOf = ({ lng, lat }: NearDevice): Point => ({ longitude: lng, latitude: lat })
export const leadToDevice = (device: NearDevice) => showInMapApp({ name: device.deviceName, ...placeOf(device) })
