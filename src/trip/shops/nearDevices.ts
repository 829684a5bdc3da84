import { type Point, routeBetween } from '@/platform/location'
import { showInMapApp } from '@/platform/otherApps'
import type { Paging } from '@/shell/api/pagedList'
import { id, list, number, type Read, record, text } from '@/shell/api/record'
import { tripCall } from '@/shell/rental/tripCall'
import { fewAtOnce } from './fewAtOnce'

const NearDevice = record({ deviceId: text, deviceName: text, lat: number, lng: number, shopId: id })
/** A cabinet where riders swap their batteries, or a charging pile. */
export type NearDevice = Read<typeof NearDevice>

/** Kinds of devices, as the rental side numbers them. */
const CABINET = 2
const PILE = 3

const askForDevices = (type: number, { latitude: lat, longitude: lng }: Point, lost?: string) =>
  tripCall('/device/getDeviceList', { lat, lng, limits: 5000, type }, { lost }).then(list(NearDevice))
export const askForCabinets = (here: Point) => askForDevices(CABINET, here)
export const askForPiles = (here: Point) => askForDevices(PILE, here, '接口突然不见了')

/** A page of devices that have come all at once: what belongs to each is loaded as far as the rider scrolls. */
export const pageIn = <Device>(all: Device[], { pageIndex, pageSize }: Paging) => ({
  List: all.slice((pageIndex - 1) * pageSize, pageIndex * pageSize),
  TotalCount: all.length,
})

export const placeOf = ({ lng, lat }: NearDevice): Point => ({ longitude: lng, latitude: lat })
export const leadToDevice = (device: NearDevice) => showInMapApp({ name: device.deviceName, ...placeOf(device) })

/** The distance by car, in metres; undefined when the map service knows no route. */
export const wayTo = fewAtOnce(async (here: Point, device: NearDevice) => {
  const metres = (await routeBetween(here, placeOf(device)))?.distance
  return Number.isFinite(metres) ? metres : undefined
})

/** 1234 m read 1.23km. */
export const kmText = (metres?: number) => (metres === undefined ? '' : `${(metres / 1000).toFixed(2)}km`)
