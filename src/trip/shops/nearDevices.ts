import { routeBetween, type Point } from '@/platform/location'
import { showInMapApp } from '@/platform/otherApps'
import { complete, listOf } from '@/shell/api/answer'
import { $http } from '@/shell/api/tripRequest'
import { fewAtOnce } from './fewAtOnce'

/** A cabinet in which riders swap their batteries, or a charging pile. */
export interface NearDevice {
  deviceId: string
  deviceName: string
  lat: number
  lng: number
  shopId: string | number
}

/** Kinds of devices, as the rental side numbers them. */
const CABINET = 2
const PILE = 3

async function askForDevices(type: number, { latitude, longitude }: Point, lost?: string) {
  const near = { lat: latitude, lng: longitude, limits: 5000, type }
  const { ok, msg, data } = await $http('/device/getDeviceList', near, { lost })
  const devices = listOf<NearDevice>(data).map(device =>
    complete(device, { numbers: ['lat', 'lng'], texts: ['deviceId', 'deviceName'] }),
  )
  return { ok, msg, devices }
}
export const askForCabinets = (here: Point) => askForDevices(CABINET, here)
export const askForPiles = (here: Point) => askForDevices(PILE, here, '接口突然不见了')

export const placeOf = ({ lng, lat }: NearDevice): Point => ({ longitude: lng, latitude: lat })
export const leadToDevice = (device: NearDevice) => showInMapApp({ name: device.deviceName, ...placeOf(device) })

/** The length of the way there by car, in metres; undefined where nobody knows one. */
export const wayTo = fewAtOnce(async (here: Point, device: NearDevice) => {
  const metres = (await routeBetween(here, placeOf(device)))?.distance
  return Number.isFinite(metres) ? metres : undefined
})

/** 1234 m read 1.23km. */
export const kmText = (metres?: number) => (metres === undefined ? '' : `${(metres / 1000).toFixed(2)}km`)
