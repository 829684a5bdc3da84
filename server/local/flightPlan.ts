import table from '../../src/local/cities/cities.json' with { type: 'json' }
import { cents } from '../../src/shell/text/money.ts'
import { now, stamp } from '../core/clock.ts'
import { cityPlaces } from '../shell/cityPlaces.ts'
import type { Point } from '../shell/streets.ts'

const MINUTE = 60000
const DAY = 24 * 60 * MINUTE
/** Tickets are sold for this many days after today, and until so long before take-off. */
const DAYS = 40
const LAST_CALL = 45 * MINUTE

/** The larger cities with the airports that serve them, the busiest first. */
const airports = `北京 首都机场T3 大兴机场,上海 虹桥机场T2 浦东机场T1,广州 白云机场T2,深圳 宝安机场T3,成都 天府机场T2 双流机场T1,
重庆 江北机场T3,杭州 萧山机场T4,西安 咸阳机场T3,昆明 长水机场,南京 禄口机场T2,武汉 天河机场T3,厦门 高崎机场T3,长沙 黄花机场T2,
青岛 胶东机场,海口 美兰机场T2,三亚 凤凰机场T1,天津 滨海机场T2,郑州 新郑机场T2,大连 周水子机场,沈阳 桃仙机场T3,
哈尔滨 太平机场T2,长春 龙嘉机场T2,济南 遥墙机场,贵阳 龙洞堡机场T3,南宁 吴圩机场T2,福州 长乐机场,兰州 中川机场T3,
乌鲁木齐 天山机场T4,太原 武宿机场T2,合肥 新桥机场,南昌 昌北机场T2,石家庄 正定机场T2,宁波 栎社机场T2,温州 龙湾机场T2,
桂林 两江机场T2,丽江 三义机场,呼和浩特 白塔机场,银川 河东机场T3,西宁 曹家堡机场,拉萨 贡嘎机场T3,珠海 金湾机场`

interface Station {
  name: string
  code: string
  pinyin: string
  py: string
  airports: string[]
  place: Point
}
const stations: Station[] = airports.split(/,\s*/).map(row => {
  const [name, ...served] = row.split(' ')
  const { code, pinyin, py } = table.cities.find(({ cityName }) => cityName === name)!
  return { name, code, pinyin, py, airports: served, place: cityPlaces.get(name)! }
})
const stationAt = (code: string) => stations.find(station => station.code === code)

function kilometres({ place: one }: Station, { place: other }: Station) {
  const narrowing = Math.cos((one.latitude * Math.PI) / 180)
  return 111 * Math.hypot((one.longitude - other.longitude) * narrowing, one.latitude - other.latitude)
}
/** Cities close to each other have no flights. */
const areLinked = (from: Station, to: Station) => kilometres(from, to) > 200

/** Where one can take off, or land when he comes from `fromCode`. */
export function stationList(fromCode?: string) {
  const from = fromCode === undefined ? undefined : stationAt(fromCode)
  const reached = stations.filter(station => fromCode === undefined || (from && areLinked(from, station)))
  const rows = reached.map(({ name, code, pinyin, py }) => ({
    StationsName: name,
    StationsCode: code,
    StationsQuanPin: pinyin,
    StationsDuanPin: py,
  }))
  const letters = [...new Set(rows.map(({ StationsQuanPin }) => StationsQuanPin[0]))].sort()
  return {
    HotAirStations: rows.slice(0, 12),
    AirStationsList: letters.map(letter => ({
      Code: letter.toUpperCase(),
      Items: rows.filter(({ StationsQuanPin }) => StationsQuanPin[0] === letter),
    })),
  }
}

/** The same number below a limit for the same words, every time. */
function draw(limit: number, ...words: (string | number)[]) {
  let sum = 2166136261
  for (const letter of words.join()) sum = Math.imul(sum ^ letter.codePointAt(0)!, 16777619) >>> 0
  return ((sum ^ (sum >>> 15)) >>> 0) % limit
}

export const companies = [
  ['鹏程航空', 'PC'],
  ['云翼航空', 'YY'],
  ['海岸航空', 'HA'],
  ['长河航空', 'CR'],
]
const planes = ['320(中)', '738(中)', '321(中)', '330(大)']

/** Cabins with their price, as a multiple of the usual one, and how many seats are still free, up to a limit. */
const cabins: [code: string, name: string, worth: number, seats: [least: number, more: number]][] = [
  ['T', '特价经济舱', 0.72, [0, 24]],
  ['Y', '经济舱', 1, [12, 60]],
  ['C', '公务舱', 2.4, [0, 16]],
  ['F', '头等舱', 3.5, [0, 5]],
]
export const cabinNames = cabins.map(([, name]) => name)

/** What has been sold here, by flight, day and cabin. Every seat makes the next one dearer. */
const sold = new Map<string, number>()
/** The airlines raise and lower their prices. */
export const market = { level: 1 }

export interface Cabin {
  code: string
  name: string
  /** In cents, without taxes. */
  price: number
  left: number
  sell: (seats: number) => void
}
export interface Flight {
  number: string
  company: string
  companyCode: string
  plane: string
  from: Station
  to: Station
  fromAirport: string
  toAirport: string
  date: string
  fromTime: string
  toTime: string
  takeOff: number
  /** In cents, for each person. */
  fuel: number
  cabins: Cabin[]
}

const timeOf = (minutes: number) =>
  [minutes / 60, minutes % 60].map(part => String(Math.floor(part)).padStart(2, '0')).join(':')

export const days = () => Array.from({ length: DAYS + 1 }, (_, day) => stamp(now() + day * DAY).slice(0, 10))

/** What can be booked from one city to another on a day, in the order of take-off. */
export function flightsOf(fromCode: string, toCode: string, date: string): Flight[] {
  const [from, to] = [stationAt(fromCode), stationAt(toCode)]
  const daysAhead = days().indexOf(date)
  if (!from || !to || !areLinked(from, to) || daysAhead < 0) return []
  const way = kilometres(from, to)
  const duration = 5 * Math.round((45 + way / 12.5) / 5)
  const isBusy = [from, to].every(station => stations.indexOf(station) < 12)
  const count = (isBusy ? 9 : 4) + draw(4, from.code, to.code)
  const [first, last] = [390, 1435 - duration]
  const weekday = new Date(`${date}T12:00`).getDay()

  return Array.from({ length: count }, (_, index) => {
    const pick = (limit: number, what: string) => draw(limit, from.code, to.code, index, what)
    const start = first + 5 * Math.round(((last - first) * (index + pick(80, 'start') / 100)) / count / 5)
    const [company, companyCode] = companies[pick(companies.length, 'company')]
    const number = `${companyCode}${1000 + 20 * pick(440, 'number') + index}`
    const plane = planes[pick(planes.length, 'plane')]
    const takeOff = new Date(`${date}T${timeOf(start)}`).getTime()
    const usual =
      (180 + way * 0.5) *
      (start < 480 || start > 1230 ? 0.8 : start > 1020 ? 1.15 : 1) *
      (weekday % 5 ? 1 : 1.15) *
      (daysAhead < 3 ? 1.25 : daysAhead > 20 ? 0.85 : 1) *
      (0.9 + pick(20, 'price') / 100)
    return {
      number,
      company,
      companyCode,
      plane,
      from,
      to,
      date,
      takeOff,
      fromAirport: from.airports[pick(from.airports.length, 'from')],
      toAirport: to.airports[pick(to.airports.length, 'to')],
      fromTime: timeOf(start),
      toTime: timeOf(start + duration),
      fuel: cents(way > 800 ? 20 : 10),
      cabins: cabins
        .filter(([code]) => code !== 'F' || plane.includes('大'))
        .map(([code, name, worth, [least, more]]) => {
          const key = [number, date, code].join()
          const gone = sold.get(key) ?? 0
          return {
            code,
            name,
            price: cents(10 * Math.round((usual * worth * market.level * (1 + gone / 30)) / 10)),
            left: Math.max(0, least + draw(more, key) - gone),
            sell: (seats: number) => void sold.set(key, (sold.get(key) ?? 0) + seats),
          }
        }),
    }
  }).filter(flight => flight.takeOff - now() > LAST_CALL)
}
