import { http, withQuery } from './http'
import { privacyAgreed } from './privacy'
import { isPhone, origin } from './runtime'
import { PhoneError } from './standIn'

export interface Place {
  longitude: number
  latitude: number
  province: string
  city: string
  district: string
  address: string
}

const MAP_URL = import.meta.env.VITE_MAP_URL || `${origin}/map`
const MAP_KEY = import.meta.env.VITE_MAP_KEY || ''

async function position(): Promise<{ longitude: number; latitude: number }> {
  const options = { enableHighAccuracy: false, timeout: 8000, maximumAge: 60000 }
  if (isPhone) {
    const { Geolocation } = await import('@capacitor/geolocation')
    try {
      return (await Geolocation.getCurrentPosition(options)).coords
    } catch (error) {
      // the plugin's numbers for a person who refuses
      const isRefused = /-000[38]$/.test((error as { code?: string }).code ?? '')
      throw new PhoneError(isRefused ? 'refused' : 'unavailable', String(error))
    }
  }
  return new Promise((resolve, reject) => {
    if (!navigator.geolocation) return reject(new PhoneError('unavailable'))
    navigator.geolocation.getCurrentPosition(
      answer => resolve(answer.coords),
      error => reject(new PhoneError(error.code === 1 ? 'refused' : 'unavailable', error.message)),
      options,
    )
  })
}

/** Satellite positions (WGS-84) lie some hundred metres off Chinese maps, which count in GCJ-02. */
export function toChinaMap(longitude: number, latitude: number) {
  if (longitude < 72.004 || longitude > 137.8347 || latitude < 0.8293 || latitude > 55.8271)
    return { longitude, latitude }
  const { sin, cos, sqrt, abs, PI } = Math
  const [x, y] = [longitude - 105, latitude - 35]
  const wave = (20 * sin(6 * x * PI) + 20 * sin(2 * x * PI)) * (2 / 3)
  const north =
    -100 +
    2 * x +
    3 * y +
    0.2 * y * y +
    0.1 * x * y +
    0.2 * sqrt(abs(x)) +
    wave +
    ((20 * sin(y * PI) + 40 * sin((y / 3) * PI)) * 2) / 3 +
    ((160 * sin((y / 12) * PI) + 320 * sin((y * PI) / 30)) * 2) / 3
  const east =
    300 +
    x +
    2 * y +
    0.1 * x * x +
    0.1 * x * y +
    0.1 * sqrt(abs(x)) +
    wave +
    ((20 * sin(x * PI) + 40 * sin((x / 3) * PI)) * 2) / 3 +
    ((150 * sin((x / 12) * PI) + 300 * sin((x / 30) * PI)) * 2) / 3
  const radians = (latitude / 180) * PI
  const flat = 1 - 0.00669342162296594323 * sin(radians) ** 2
  return {
    latitude: latitude + (north * 180) / (((6378245 * (1 - 0.00669342162296594323)) / (flat * sqrt(flat))) * PI),
    longitude: longitude + (east * 180) / ((6378245 / sqrt(flat)) * cos(radians) * PI),
  }
}

/** The address at a position on the map. */
export async function addressAt(longitude: number, latitude: number): Promise<Place> {
  const url = withQuery(`${MAP_URL}/v3/geocode/regeo`, { key: MAP_KEY, location: `${longitude},${latitude}` })
  const { regeocode } = JSON.parse((await http({ url, timeout: 10000 })).text)
  const { province, city, district } = regeocode.addressComponent
  const text = (value: unknown) => (typeof value === 'string' ? value : '')
  // a municipality is its own city; the map service then leaves the city out
  return {
    longitude,
    latitude,
    province: text(province),
    city: text(city) || text(province),
    district: text(district),
    address: text(regeocode.formatted_address),
  }
}

/** The middle of a city, by its name; undefined when the map service doesn't know it. */
export async function centreOf(city: string) {
  const url = withQuery(`${MAP_URL}/v3/geocode/geo`, { key: MAP_KEY, city, address: city })
  const { geocodes } = JSON.parse((await http({ url, timeout: 10000 })).text)
  const [longitude, latitude] = String(geocodes?.[0]?.location ?? '')
    .split(',')
    .map(Number)
  return longitude && latitude ? { longitude, latitude } : undefined
}

/**
 * Where the phone is, once, with its address. Rejects with the reason 'refused' or 'unavailable', and with the latter
 * when a person leaves the phone's question for it unanswered for longer than `patience`.
 */
export async function locate(patience = 15000): Promise<Place> {
  const { longitude, latitude } = await locatePoint(patience)
  return addressAt(longitude, latitude)
}

/** The same without the address, which takes longer. */
export async function locatePoint(patience = 15000) {
  await privacyAgreed
  const tooLate = new Promise<never>((_, reject) => setTimeout(() => reject(new PhoneError('unavailable')), patience))
  const found = await Promise.race([position(), tooLate])
  return toChinaMap(found.longitude, found.latitude)
}
