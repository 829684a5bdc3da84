import { areaList } from '@vant/area-data'
import { Hono } from 'hono'
import { cityPlaces } from './cityPlaces.ts'
import { metres, standsAround, wayBetween, type Point } from './streets.ts'
import { tile } from './tiles.ts'

/** Cities that the map service knows by position: code, longitude, latitude. */
const cities: [string, number, number][] = [
  ['110100', 116.4, 39.9],
  ['120100', 117.2, 39.13],
  ['130100', 114.51, 38.04],
  ['140100', 112.55, 37.87],
  ['150100', 111.75, 40.84],
  ['210100', 123.43, 41.8],
  ['210200', 121.61, 38.91],
  ['220100', 125.32, 43.82],
  ['230100', 126.53, 45.8],
  ['310100', 121.47, 31.23],
  ['320100', 118.8, 32.06],
  ['320500', 120.58, 31.3],
  ['330100', 120.15, 30.28],
  ['330200', 121.55, 29.87],
  ['340100', 117.23, 31.82],
  ['350100', 119.3, 26.08],
  ['350200', 118.09, 24.48],
  ['360100', 115.86, 28.68],
  ['370100', 117.12, 36.65],
  ['370200', 120.38, 36.07],
  ['410100', 113.62, 34.75],
  ['420100', 114.31, 30.59],
  ['430100', 112.94, 28.23],
  ['440100', 113.26, 23.13],
  ['440300', 114.06, 22.54],
  ['440600', 113.12, 23.02],
  ['441900', 113.75, 23.05],
  ['450100', 108.37, 22.82],
  ['460100', 110.35, 20.02],
  ['500100', 106.55, 29.56],
  ['510100', 104.07, 30.67],
  ['520100', 106.63, 26.65],
  ['530100', 102.83, 24.88],
  ['540100', 91.13, 29.66],
  ['610100', 108.94, 34.34],
  ['620100', 103.84, 36.06],
  ['630100', 101.78, 36.62],
  ['640100', 106.23, 38.49],
  ['650100', 87.62, 43.83],
]

/** The few answers of a map service that the app asks for. */
export const map = new Hono()

map.get('/map/tiles/:zoom/:column/:row', context => {
  const { zoom, column, row } = context.req.param()
  context.header('cache-control', 'public, max-age=31536000, immutable')
  context.header('content-type', 'image/svg+xml')
  return context.body(tile(Number(zoom), Number(column), parseInt(row)))
})

map.get('/map/v3/geocode/geo', context => {
  const name = context.req.query('address') ?? ''
  const location = cityPlaces.get(name.replace(/市$/, ''))
  return context.json({ status: '1', geocodes: location ? [{ location }] : [] })
})

const pointOf = (text = ''): Point => {
  const [longitude, latitude] = text.split(',').map(parseFloat)
  return { longitude, latitude }
}
const isPlace = ({ longitude, latitude }: Point) => Math.abs(longitude) <= 180 && Math.abs(latitude) < 85
const written = ({ longitude, latitude }: Point) => `${longitude},${latitude}`

/** Province, city and district at a place. */
function areaAt({ longitude, latitude }: Point) {
  const far = ([, x, y]: [string, number, number]) => (x - longitude) ** 2 + (y - latitude) ** 2
  const [code, ...centre] = cities.reduce((near, city) => (far(city) < far(near) ? city : near))
  const province = areaList.province_list[`${code.slice(0, 2)}0000`]
  const city = areaList.city_list[code]
  const [adcode, district] = Object.entries(areaList.county_list).find(([area]) =>
    area.startsWith(code.slice(0, 4)),
  ) ?? ['', '']
  return { province, city, district, adcode, centre, full: `${province === city ? '' : province}${city}${district}` }
}

map.get('/map/v3/geocode/regeo', context => {
  const point = pointOf(context.req.query('location'))
  const { province, city, district, adcode, full } = areaAt(point)
  const stand = isPlace(point) ? standsAround(point, 4)[0] : undefined
  return context.json({
    status: '1',
    regeocode: {
      formatted_address: full + (stand ? stand.address + stand.name : ''),
      // a municipality has no city of its own here
      addressComponent: { province, city: province === city ? [] : city, district, adcode },
      pois: stand && context.req.query('extensions') === 'all' ? [{ name: stand.name }] : [],
    },
  })
})

map.get('/map/v3/direction/driving', context => {
  const [from, to] = [pointOf(context.req.query('origin')), pointOf(context.req.query('destination'))]
  if (!isPlace(from) || !isPlace(to)) return context.json({ status: '0', info: 'INVALID_PARAMS' })
  const way = wayBetween(from, to)
  const STEP = 12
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
  const {
    city,
    centre: [x, y],
  } = areaAt(near)
  const known = landmarks.map(([name, right, up]) => {
    const at = { longitude: x + right, latitude: y + up }
    return { name: city.replace(/市$/, '') + name, address: standsAround(at, 4)[0].address, at }
  })
  const found = [...known, ...standsAround(near, 15)].filter(({ name, address }) => (name + address).includes(text))
  // of those with one name, the nearest
  const byName = new Map(found.reverse().map(place => [place.name, place]))
  const tips = [...byName.values()]
    .reverse()
    .slice(0, 10)
    .map(({ name, address, at }) => ({
      ...{ id: `B${written(at)}`, name, district: areaAt(at).full, address, location: written(at) },
    }))
  // a line has no place of its own, and no address
  const line = { id: 'L1', name: '地铁1号线', district: areaAt(near).full, address: [], location: [] }
  return context.json({ status: '1', tips: line.name.includes(text) ? [...tips, line] : tips })
})
