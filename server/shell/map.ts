/*
 * Answers the app's map requests from area data and the made-up street grid. Positions arrive as
 * "longitude,latitude" text, which pointOf reads and written puts back into the same form. areaAt
 * assigns a position to the nearest listed city, and both the address lookup and the search tips
 * take their area names from it.
 */
import { areaList } from '@vant/area-data'
import { Hono } from 'hono'
import { cityPlaces } from './cityPlaces.ts'
import { metres, placesAround, type Point, wayBetween } from './streets.ts'
import { tile } from './tiles.ts'

/**
 * Drops a final 市, so 深圳市 and 深圳 look up the same key. The codes in `cities` all need an entry
 * here, since a missing one would leave its city without coordinates.
 */
const placeOf = (city: string) => cityPlaces.get(city.replace(/市$/, ''))

/** Cities that the map service knows by position. */
const cities = `
110100 120100 130100 140100 150100 210100 210200 220100 230100 310100 320100 320500 330100 330200
340100 350100 350200 360100 370100 370200 410100 420100 430100 440100 440300 440600 441900 450100
460100 500100 510100 520100 530100 540100 610100 620100 630100 640100 650100
`
  .trim()
  .split(/\s+/)
  .map(code => ({ code, ...placeOf(areaList.city_list[code])! }))

/** The few answers of a map service that the app asks for. */
export const map = new Hono()

map.get('/map/tiles/:zoom/:column/:row', context => {
  const { zoom, column, row } = context.req.param()
  // Clients may keep a tile for 365 days without asking again, so changed drawings need a new
  // address to be seen.
  context.header('cache-control', 'public, max-age=31536000, immutable')
  context.header('content-type', 'image/svg+xml')
  // parseInt stops at the first character that is no digit, so a row of `123.svg` reads as 123
  // where Number would give NaN.
  return context.body(tile(Number(zoom), Number(column), parseInt(row)))
})

map.get('/map/v3/geocode/geo', context => {
  const place = placeOf(context.req.query('address') ?? '')
  // An unknown address is still a success, with an empty list.
  return context.json({ status: '1', geocodes: place ? [{ location: written(place) }] : [] })
})

/**
 * Missing text gives NaN for the longitude and undefined for the latitude, which isPlace turns
 * down.
 */
const pointOf = (text = ''): Point => {
  const [longitude, latitude] = text.split(',').map(parseFloat)
  return { longitude, latitude }
}
/**
 * NaN fails both comparisons. The limit of 85 keeps clear of the poles, where the logarithm in
 * toPixel grows without bound.
 */
const isPlace = ({ longitude, latitude }: Point) => Math.abs(longitude) <= 180 && Math.abs(latitude) < 85
const written = ({ longitude, latitude }: Point) => `${longitude},${latitude}`

/** Province, city and district at a place. */
function areaAt({ longitude, latitude }: Point) {
  // Squared degrees, not metres: enough to rank cities, but no real distance. If the position is
  // NaN, no comparison holds and the first city stays.
  const far = (city: Point) => (city.longitude - longitude) ** 2 + (city.latitude - latitude) ** 2
  const { code, ...centre } = cities.reduce((near, city) => (far(city) < far(near) ? city : near))
  const province = areaList.province_list[`${code.slice(0, 2)}0000`]
  const city = areaList.city_list[code]
  // Codes nest by their digits: city 440300 belongs to province 440000, and its districts begin
  // with 4403. The first such district is taken, wherever in the city the place lies.
  const [adcode, district] = Object.entries(areaList.county_list).find(([area]) =>
    area.startsWith(code.slice(0, 4)),
  ) ?? ['', '']
  // A municipality has the same name as province and as city, so it is written once.
  return { province, city, district, adcode, centre, full: `${province === city ? '' : province}${city}${district}` }
}

map.get('/map/v3/geocode/regeo', context => {
  const point = pointOf(context.req.query('location'))
  const { province, city, district, adcode, full } = areaAt(point)
  // A reach of 4 looks at 9 by 9 blocks, the nearest named one first; without any, the address is
  // just the area.
  const place = isPlace(point) ? placesAround(point, 4)[0] : undefined
  return context.json({
    status: '1',
    regeocode: {
      formatted_address: full + (place ? place.address + place.name : ''),
      // a municipality has no city of its own here
      addressComponent: { province, city: province === city ? [] : city, district, adcode },
      pois: place && context.req.query('extensions') === 'all' ? [{ name: place.name }] : [],
    },
  })
})

map.get('/map/v3/direction/driving', context => {
  const [from, to] = [pointOf(context.req.query('origin')), pointOf(context.req.query('destination'))]
  if (!isPlace(from) || !isPlace(to)) return context.json({ status: '0', info: 'INVALID_PARAMS' })
  const way = wayBetween(from, to)
  const STEP = 12
  // Each step also takes the first point of the next one, so that the drawn pieces join. A way of
  // 30 points gives three steps: points 0 to 12, 12 to 24 and 24 to 29.
  const steps = Array.from({ length: Math.ceil(way.length / STEP) }, (_, at) => ({
    polyline: way
      .slice(at * STEP, (at + 1) * STEP + 1)
      .map(written)
      .join(';'),
  }))
  return context.json({ status: '1', route: { paths: [{ distance: String(Math.round(metres(way))), steps }] } })
})

/** What every city has besides its blocks: how far from its middle, in degrees. */
const landmarks: [string, number, number][] = [
  ['机场', 0.12, 0.07],
  ['火车站', 0.021, -0.016],
  ['北站', -0.013, 0.045],
  ['会展中心', 0.004, -0.009],
  ['博物馆', -0.009, 0.006],
  ['图书馆', 0.007, 0.008],
  ['体育中心', -0.018, -0.012],
  ['大学城', -0.05, 0.03],
  ['人民医院', 0.014, 0.012],
  ['科技园', -0.03, 0.002],
]

map.get('/map/v3/assistant/inputtips', context => {
  const text = (context.req.query('keywords') ?? '').trim()
  const near = pointOf(context.req.query('location'))
  if (!text || !isPlace(near)) return context.json({ status: '1', tips: [] })
  const { city, centre } = areaAt(near)
  const known = landmarks.map(([name, right, up]) => {
    const at = { longitude: centre.longitude + right, latitude: centre.latitude + up }
    return { name: city.replace(/市$/, '') + name, address: placesAround(at, 4)[0].address, at }
  })
  // Name and address are searched as one text, so a road's name finds the blocks along it.
  const found = [...known, ...placesAround(near, 15)].filter(({ name, address }) => (name + address).includes(text))
  // of those with one name, the nearest
  const byName = new Map(found.reverse().map(place => [place.name, place]))
  // The reversed list sets the nearest place last, and a later set replaces the value: from [A1,
  // B1, A2] the map holds A1 and B1.
  const tips = [...byName.values()]
    .reverse()
    .slice(0, 10)
    .map(({ name, address, at }) => ({
      id: `B${written(at)}`,
      name,
      district: areaAt(at).full,
      address,
      location: written(at),
    }))
  // a line has no place of its own, and no address
  const line = { id: 'L1', name: '地铁1号线', district: areaAt(near).full, address: [], location: [] }
  // The line is added after the cut to ten, so there can be eleven tips.
  return context.json({ status: '1', tips: line.name.includes(text) ? [...tips, line] : tips })
})
