import { http, withQuery } from './http'
import { origin } from './origin'
import { PhoneError } from './phoneError'
import { privacyAgreed } from './privacy'
import { inTime, isPhone } from './runtime'

export interface Place {
  longitude: number
  latitude: number
  province: string
  city: string
  district: string
  /** The official number of the district. */
  areaCode: string
  address: string
  /** What stands there, or the address where nothing is known to. */
  name: string
}

export interface Point {
  longitude: number
  latitude: number
}

const MAP_URL = import.meta.env.VITE_MAP_URL || `${origin}/map`
const MAP_KEY = import.meta.env.VITE_MAP_KEY || ''

async function position(): Promise<Point> {
  const options = { enableHighAccuracy: false, timeout: 8000, maximumAge: 10000 }
  if (isPhone) {
    const { Geolocation } = await import('@capacitor/geolocation')
    try {
      return (await Geolocation.getCurrentPosition(options)).coords
    } catch (error) {
      // the plugin's numbers for a person who refuses, and for a phone that looks for no place at all
      const code = (error as { code?: string }).code ?? ''
      const isOff = /-00(07|09|1[67])$/.test(code)
      throw new PhoneError(/-000[38]$/.test(code) ? 'refused' : isOff ? 'off' : 'unavailable', String(error))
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

/** Converts a satellite position (WGS-84) to the coordinates of Chinese maps (GCJ-02), some hundred metres aside. */
async function toChinaMap(longitude: number, latitude: number): Promise<Point> {
  const { default: gcoord } = await import('gcoord')
  const [east, north] = gcoord.transform([longitude, latitude], gcoord.WGS84, gcoord.GCJ02)
  return { longitude: east, latitude: north }
}

async function askMap(question: string, fields: Record<string, string>) {
  const url = withQuery(`${MAP_URL}/v3/${question}`, { key: MAP_KEY, ...fields })
  return JSON.parse((await http({ url, timeout: 10000 })).text)
}
/** A position as the map service takes it: with no more than six decimals. */
const written = ({ longitude, latitude }: Point) =>
  [longitude, latitude].map(degrees => Number(Number(degrees).toFixed(6))).join()
/** The map service writes an empty list where it has no text. */
const text = (value: unknown) => (typeof value === 'string' ? value : '')

/** The address at a position on the map. */
export async function addressAt(longitude: number, latitude: number): Promise<Place> {
  const { regeocode } = await askMap('geocode/regeo', { location: written({ longitude, latitude }), extensions: 'all' })
  const { province, city, district, adcode } = regeocode.addressComponent
  const address = text(regeocode.formatted_address)
  // a municipality is its own city; the map service then leaves the city out
  return {
    longitude,
    latitude,
    province: text(province),
    city: text(city) || text(province),
    district: text(district),
    areaCode: text(adcode),
    address,
    name: text(regeocode.pois?.[0]?.name) || address,
  }
}

/** The middle of a city, by its name; undefined when the map service doesn't know it. */
export async function centreOf(city: string) {
  const { geocodes } = await askMap('geocode/geo', { city, address: city })
  const [longitude, latitude] = String(geocodes?.[0]?.location ?? '')
    .split(',')
    .map(Number)
  return longitude && latitude ? { longitude, latitude } : undefined
}

/** The way by car, with its length in metres; undefined when there is none or no answer. */
export async function routeBetween(from: Point, to: Point) {
  const [origin, destination] = [from, to].map(written)
  const answer = await askMap('direction/driving', { origin, destination }).catch(() => undefined)
  const path = answer?.route?.paths?.[0]
  const line = (path?.steps ?? []).flatMap((step: { polyline: string }) =>
    step.polyline.split(';').map(point => point.split(',').map(Number).reverse()),
  ) as [latitude: number, longitude: number][]
  return line.length ? { distance: Number(path.distance), line } : undefined
}

export interface Tip {
  id: string
  name: string
  /** Province, city and district in one. */
  district: string
  address: string
  /** Texts, as the service writes them; '' for what has no place of its own, such as a bus line. */
  longitude: string
  latitude: string
}
/** Places that a typed text may mean, those around a point first; undefined when no answer came. */
export async function placesLike(keywords: string, near: Point): Promise<Tip[] | undefined> {
  const question = { keywords, location: written(near) }
  const answer = await askMap('assistant/inputtips', question).catch(() => undefined)
  return answer?.tips?.map((tip: Record<string, unknown>) => {
    const [longitude, latitude = ''] = text(tip.location).split(',')
    const { id, name, district, address } = tip
    return { id: text(id), name: text(name), district: text(district), address: text(address), longitude, latitude }
  })
}

/** Where the phone is, once, with its address. Rejects as `locatePoint` does. */
export async function locate(): Promise<Place> {
  const { longitude, latitude } = await locatePoint()
  return addressAt(longitude, latitude)
}

/**
 * The same without the address, which takes longer. Rejects with the reason 'refused', 'off' or 'unavailable', and with the
 * last when a person leaves the phone's question for it unanswered for longer than `patience`.
 */
export async function locatePoint(patience = 15000) {
  await privacyAgreed
  const found = await inTime(position(), patience)
  return toChinaMap(found.longitude, found.latitude)
}
