import { complete } from '@/shell/api/answer'
import { isMobile } from '@/shell/text/checks'
import { encodedTwice, dateOf } from '@/shell/text/text'

/** Flights can be booked until this many days after today. */
const DAYS = 40
const DAY = 24 * 60 * 60 * 1000

export const textOfDay = (day: Date | number) => dateOf(Number(day))
/** The first and the last day that can be chosen. */
export const bookableDays = () => [new Date(), new Date(Date.now() + DAYS * DAY)] as const

export interface Flight {
  FromTime: string
  FromStationName: string
  ToTime: string
  ToStationName: string
  MinSettlePrice: number | string
  FlightCompanyName: string
  FlightCompanyCode: string
  FlightNo: string
  PlaneType: string
  SeatStatusMsg: string
}
export const readFlight = (flight: Flight) =>
  complete(flight, {
    texts: [
      'FromTime',
      'FromStationName',
      'ToTime',
      'ToStationName',
      'FlightCompanyName',
      'PlaneType',
      'SeatStatusMsg',
    ],
  })

/** Enough seats call for nobody, the last ones for a quick hand. */
export const seatKind = (text: string) =>
  /仅剩|紧张|少量|^[1-9]$/.test(text) ? 'act' : /售完|售罄|无/.test(text) ? 'closed' : 'done'

interface DayCell {
  /** The day of the week. */
  day: string
  date: string
  showDate: string
}
/** Servers leave out zeros, and may add the time. */
const wholeDay = (text: string) =>
  text
    .split(' ')[0]
    .split('-')
    .map(part => part.padStart(2, '0'))
    .join('-')
const weekdays = ['周天', '周一', '周二', '周三', '周四', '周五', '周六']

/**
 * The days that flights can be looked up on: those that the server names, or a week from now. The one whose flights are
 * shown is always among them.
 */
export function dayCells(named: string[], shown: string, now = Date.now()): DayCell[] {
  const known = named.length ? named.map(wholeDay) : [0, 1, 2, 3, 4, 5, 6].map(day => textOfDay(now + day * DAY))
  const dates = known.includes(shown) ? known : [...known, shown].sort()
  return dates.map(date => ({
    date,
    day: weekdays[new Date(`${date}T12:00`).getDay()],
    showDate: date.slice(5),
  }))
}

export const ALL = '全部'
/** The names of what flights are narrowed down by, each with its choices. */
export interface Choices {
  AircraftSeats: string
  FlightCompanyName: string
  TakeOffTimeSlot: string
}
export type Options = Record<keyof Choices, string[]>
export const filterNames = { AircraftSeats: '舱位', FlightCompanyName: '航空公司', TakeOffTimeSlot: '起飞时间' }

const slots: Record<string, string> = {
  '早晨（00:00-06:00）': '00:00-06:00',
  '上午（06:00-12:00）': '06:00-12:00',
  '中午（12:00-13:00）': '12:00-13:00',
  '下午（13:00-18:00）': '13:00-18:00',
  '晚上（18:00-24:00）': '18:00-24:00',
}
export const slotNames = [ALL, ...Object.keys(slots)]

/** What was chosen as the server takes it: a list for each choice, and nothing where all will do. */
export const filterOf = (chosen: Choices) =>
  Object.fromEntries(
    Object.entries(chosen)
      .filter(([, name]) => name !== ALL)
      .map(([field, name]) => [field, [slots[name] ?? name]]),
  )

/** What can be chosen now. Where no flight was found there is nothing to tell, and the former choices stay. */
export const offered = (names: string[], before: string[]) => (names.length ? [ALL, ...names] : before)

/** The fields in which something is chosen that there isn't any more. */
export const fieldsGone = (chosen: Choices, options: Options) =>
  (Object.keys(chosen) as (keyof Choices)[]).filter(field => !options[field].includes(chosen[field]))

interface Passenger {
  PassengerName: string
  PassengerPhone: string
  CertificatesNumber: string
}
export const newPassenger = (): Passenger => ({ PassengerName: '', PassengerPhone: '', CertificatesNumber: '' })

const month = '(0\\d|1[0-2])'
const day = '([0-2]\\d|3[01])'
const idCard = new RegExp(`^([1-9]\\d{7}${month}${day}\\d{3}|[1-9]\\d{5}[1-9]\\d{3}${month}${day}\\d{3}[\\dX])$`)

const checks: [field: keyof Passenger, passes: (text: string) => boolean, fault: string][] = [
  ['PassengerName', text => !!text.trim(), '请输入姓名'],
  ['PassengerName', text => /[\u4e00-\u9fa5]/.test(text), '请输入正确的乘客姓名'],
  ['PassengerName', text => /^[\u4e00-\u9fa5·]{2,5}$/.test(text), '请输入正确的姓名'],
  ['PassengerPhone', text => !!text, '请输入手机号'],
  ['PassengerPhone', isMobile, '请输入正确手机号'],
  ['CertificatesNumber', text => !!text, '请输入身份证'],
  ['CertificatesNumber', text => idCard.test(text), '请输入正确身份证号码'],
]

/** What is wrong with the passengers first, and where; undefined when they can fly. */
export function faultIn(passengers: Passenger[]) {
  if (!passengers.length) return { fault: '请添加乘机人' }
  for (const [index, passenger] of passengers.entries())
    for (const [field, passes, fault] of checks) if (!passes(passenger[field])) return { fault, index, field }
}

/** Passengers as they leave the phone. */
export const sentPassengers = (passengers: Passenger[]) =>
  passengers.map((passenger, sign) => ({
    ...passenger,
    CertificatesNumber: encodedTwice(passenger.CertificatesNumber),
    sign,
  }))

/** Seconds as minutes and seconds. */
export const countDown = (seconds: number) =>
  [seconds / 60, seconds % 60].map(part => String(Math.floor(part)).padStart(2, '0')).join(':')
