import dayjs from 'dayjs'

interface TimeText {
  /** 0 date and time, 1 date, 2 time. */
  kind?: number
  padDate?: boolean
  padTime?: boolean
  dateSeparator?: string
  timeSeparator?: string
  twelveHour?: boolean
}

/** A moment as text; the hours of the 24-hour clock are never padded. */
export function dateTimeFliter(date: number | string | Date, options: TimeText = {}) {
  const {
    kind = 0,
    padDate = true,
    padTime = true,
    dateSeparator = '-',
    timeSeparator = ':',
    twelveHour = false,
  } = options
  const time = new Date(date)
  const pad = (value: number, wanted: boolean) => (wanted ? String(value).padStart(2, '0') : String(value))
  let hours = String(time.getHours())
  if (twelveHour) {
    const hour = time.getHours() % 12 || (time.getHours() === 12 ? 12 : 0)
    hours = padTime ? `${time.getHours() > 12 ? '下午' : '上午'} ${pad(hour, true)}` : String(hour)
  }
  const dateText = [time.getFullYear(), pad(time.getMonth() + 1, padDate), pad(time.getDate(), padDate)].join(
    dateSeparator,
  )
  const timeText = [hours, pad(time.getMinutes(), padTime), pad(time.getSeconds(), padTime)].join(timeSeparator)
  return [`${dateText} ${timeText}`, dateText, timeText][kind] ?? '传参有误'
}

const MINUTE = 60000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR
/** Weeks change on Sunday at midnight of Greenwich, as they do for the people on the other side of the chat. */
const week = (stamp: number) => Math.floor((Math.floor(stamp / DAY) + 4) / 7)

/** The short time above a chat bubble, from a local date-time text. */
export function updateTimeShow(text: string, separator = '/', withTime = false) {
  const time = dayjs(text.replace(/-/g, '/'))
  const now = dayjs()
  const age = now.valueOf() - time.valueOf()
  const days = now.startOf('day').diff(time.startOf('day'), 'day')
  const clock = time.format('HH:mm')
  const date = time.format(`MM${separator}DD`)
  if (age <= MINUTE) return '刚刚'
  if (age <= HOUR) return `${Math.floor(age / MINUTE)}分钟前`
  if (age <= DAY && days === 0) return clock
  if (age <= DAY && days === 1) return date
  if (age > DAY && age <= 2 * DAY && days <= 1) return `昨天 ${clock}`
  if (age < 7 * DAY && week(time.valueOf()) === week(now.valueOf())) return `周${'日一二三四五六'[time.day()]} ${clock}`
  if (age < 360 * DAY) return withTime ? `${date} ${clock}` : date
  return time.format(`YYYY${separator}MM${separator}DD`)
}
