import { areaList } from '@vant/area-data'
import { Hono } from 'hono'
import { cityPlaces } from './cityPlaces.ts'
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

map.get('/map/v3/geocode/regeo', context => {
  const [longitude, latitude] = (context.req.query('location') ?? '').split(',').map(Number)
  const far = ([, x, y]: [string, number, number]) => (x - longitude) ** 2 + (y - latitude) ** 2
  const [code] = cities.reduce((near, city) => (far(city) < far(near) ? city : near))
  const province = areaList.province_list[`${code.slice(0, 2)}0000`]
  const city = areaList.city_list[code]
  const district = Object.entries(areaList.county_list).find(([area]) => area.startsWith(code.slice(0, 4)))?.[1] ?? ''
  return context.json({
    status: '1',
    regeocode: {
      formatted_address: `${province === city ? '' : province}${city}${district}`,
      // a municipality has no city of its own here
      addressComponent: { province, city: province === city ? [] : city, district },
    },
  })
})
