import type { Point } from '@/platform/location'
import { complete, listOf } from '@/shell/answer'
import { $http } from '@/shell/tripRequest'

/** A charging pile on the map. */
export interface PileDevice {
  deviceId: string
  deviceName: string
  lat: number
  lng: number
  shopId: string | number
}

const PILES = 3
/** The charging piles around a place. */
export async function askForPiles({ latitude, longitude }: Point) {
  const near = { lat: latitude, lng: longitude, limits: 5000, type: PILES }
  const { ok, msg, data } = await $http('/device/getDeviceList', near, { lost: '接口突然不见了' })
  const piles = listOf<PileDevice>(data).map(pile =>
    complete(pile, { numbers: ['lat', 'lng'], texts: ['deviceId', 'deviceName'] }),
  )
  return { ok, msg, piles }
}

export const placeOf = ({ lng, lat }: PileDevice): Point => ({ longitude: lng, latitude: lat })
