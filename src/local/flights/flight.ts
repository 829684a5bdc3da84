import { id, list, number, type Read, record, text } from '@/shell/api/record'
import { isMobile } from '@/shell/text/checks'
import { dateOf, encodedTwice, wholeDay } from '@/shell/text/text'

/** Flights can be booked until this many days after today. */
const DAYS = 40
const DAY = 24 * 60 * 60 * 1000

export const textOfDay = (day: Date | number) => dateOf(Number(day))
/** The first and the last day that can be chosen. */
export const bookableDays = () => [new Date(), new Date(Date.now() + DAYS * DAY)] as const

/** A flight in the list of a day. */
export const Flight = record({
  FromTime: text,
  FromStationName: text,
  ToTime: text,
  ToStationName: text,
  MinSettlePrice: number,
  FlightCompanyName: text,
  FlightCompanyCode: id,
  FlightNo: text,
  PlaneType: text,
  SeatStatusMsg: text,
})
export type Flight = Read<typeof Flight>

/** The flights of a day, what they can be filtered by, and the days that can be searched. */
export const FlightSearch = record({
  AircraftLinesList: list(Flight),
  QueryAircraftSeatsList: list(text),
  QueryFlightCompanyList: list(record({ FlightCompanyName: text })),
  QueryDateList: list(text),
})

/** The colour in which a list says how many seats are left. */
export const seatKind = (text: string) =>
  /仅剩|紧张|少量|^[1-9]$/.test(text) ? 'act' : /售完|售罄|无/.test(text) ? 'closed' : 'done'

interface DayCell {
  /** The day of the week. */
  day: string
  date: string
  showDate: string
}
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
/** What flights are filtered by. */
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

/** The filter as the server takes it: a list for each field, which is left out where everything is wanted. */
export const filterOf = (chosen: Choices) =>
  Object.fromEntries(
    Object.entries(chosen)
      .filter(([, name]) => name !== ALL)
      .map(([field, name]) => [field, [slots[name] ?? name]]),
  )

/** The options of a filter. The response names none when no flight was found, and the former ones stay. */
export const offered = (names: string[], before: string[]) => (names.length ? [ALL, ...names] : before)

/** The fields whose choice is no longer among the options. */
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
  ['PassengerName', text => /^[\p{Script=Han}·]{2,5}$/u.test(text), '请输入正确的姓名'],
  ['PassengerPhone', text => !!text, '请输入手机号'],
  ['PassengerPhone', isMobile, '请输入正确手机号'],
  ['CertificatesNumber', text => !!text, '请输入身份证'],
  ['CertificatesNumber', text => idCard.test(text), '请输入正确身份证号码'],
]

/** The first mistake in the passengers' data, and where it is. */
export function faultIn(passengers: Passenger[]) {
  if (!passengers.length) return { fault: '请添加乘机人' }
  for (const [index, passenger] of passengers.entries())
    for (const [field, passes, fault] of checks) if (!passes(passenger[field])) return { fault, index, field }
}

/** Passengers as the server takes them. */
export const sentPassengers = (passengers: Passenger[]) =>
  passengers.map((passenger, sign) => ({
    ...passenger,
    CertificatesNumber: encodedTwice(passenger.CertificatesNumber),
    sign,
  }))
