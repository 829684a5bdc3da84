import type { Place, Point, Tip } from '@/platform/location'

/** Where a ride begins or ends. */
export interface RidePlace {
  name: string
  address: string
  city?: string
  /** Texts for a place that was searched for, and '' when the map service knows none. */
  latitude: number | string
  longitude: number | string
  /** Taken from the map. */
  flag?: boolean
  /** The two parts of the address of a place that was searched for. */
  district?: string
  address1?: string
}

/** Maps and searches start at the middle of Shenzhen until a position is known. */
export const SHENZHEN: Point = { latitude: 22.5429, longitude: 114.0596 }

/** Where on the map a place is; undefined for one without a position. */
export function pointOf(place?: { latitude?: unknown; longitude?: unknown }): Point | undefined {
  const point = { latitude: Number(place?.latitude), longitude: Number(place?.longitude) }
  return point.latitude && point.longitude ? point : undefined
}
export const onMap = ({ latitude, longitude }: Point): [number, number] => [latitude, longitude]

export const placeOnMap = ({ latitude, longitude, address, name, city }: Place): RidePlace => ({
  latitude,
  longitude,
  address,
  name,
  city,
  flag: true,
})

export const placeOfTip = ({ name, district, address, latitude, longitude }: Tip): RidePlace => ({
  name,
  latitude,
  longitude,
  district,
  address: district + address,
  address1: address,
  city: cityOf(district),
})

/** The city in the names from province to district; a county or a smaller city inside it counts as one. */
export function cityOf(district: string) {
  // 沙市区 is no city
  const [before, inside, ...more] = district.split(/市(?!区)/)
  if (inside === undefined) return before.split('省')[1] ?? ''
  if (more.length) return `${inside}市`
  const county = /^.*?县/.exec(inside)?.[0]
  return county ?? `${before.replace(/^.*(省|自治区|自治州|地区|盟)/, '')}市`
}
