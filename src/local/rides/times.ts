import { dateOf, dateTimeOf } from '@/shell/text/text'

const MINUTE = 60000
/** A car can be there this soon, and leaves at full ten minutes. */
const AHEAD = 20 * MINUTE
const STEP = 10 * MINUTE
const names = ['今天', '明天', '后天']

const heads = (times: string[], length: number) => [...new Set(times.map(time => time.slice(0, length)))]

/** The times of three days at which a car can be called, by day, hour and minute. */
export function departures(now: number) {
  const dates = names.map((_, days) => dateOf(new Date(now).setHours(24 * days, 0, 0, 0)))
  const end = new Date(now).setHours(24 * names.length, 0, 0, 0)
  const times: string[] = []
  for (let at = Math.ceil((now + AHEAD) / STEP) * STEP; at < end; at += STEP) times.push(dateTimeOf(at).slice(0, 16))
  const under = (head: string) => times.filter(time => time.startsWith(head))
  return heads(times, 10).map(day => ({
    text: names[dates.indexOf(day)],
    value: day,
    children: heads(under(day), 13).map(hour => ({
      text: `${hour.slice(11)}点`,
      value: hour,
      children: under(hour).map(time => ({ text: `${time.slice(14)}分`, value: time })),
    })),
  }))
}

/** Why a time can't be chosen any more, or ''. */
export const refusal = (time: string, now: number) =>
  time > dateTimeOf(now).slice(0, 16) ? '' : '预约时间已过，请重新选择'
