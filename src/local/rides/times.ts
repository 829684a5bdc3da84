import { chinaMoment, chinaTime } from '@/shell/text/chinaTime'

const MINUTE = 60000
/** A car can be there this soon, and leaves at full ten minutes. */
const AHEAD = 20 * MINUTE
const STEP = 10 * MINUTE
const DAY = 24 * 60 * MINUTE
const names = ['今天', '明天', '后天']

/** By the clocks in China, where the car is, wherever the phone is. */
const textOf = (time: number) =>
  chinaTime(time / 1000)
    .slice(0, 16)
    .replace(/\//g, '-')
const heads = (times: string[], length: number) => [...new Set(times.map(time => time.slice(0, length)))]

/**
 * The times of three days at which a car can be called, by day, hour and minute. An hour has the same value on every
 * day: it stays chosen when the day is changed after it.
 */
export function departures(now: number) {
  const today = chinaMoment(textOf(now).slice(0, 10))
  const dates = names.map((_, days) => textOf(today + days * DAY).slice(0, 10))
  const times: string[] = []
  for (let at = Math.ceil((now + AHEAD) / STEP) * STEP; at < today + names.length * DAY; at += STEP)
    times.push(textOf(at))
  const under = (head: string) => times.filter(time => time.startsWith(head))
  return heads(times, 10).map(day => ({
    text: names[dates.indexOf(day)],
    value: day,
    children: heads(under(day), 13).map(hour => ({
      text: `${hour.slice(11)}点`,
      value: hour.slice(11),
      children: under(hour).map(time => ({ text: `${time.slice(14)}分`, value: time.slice(14) })),
    })),
  }))
}

/** Why a time can't be chosen any more, or ''. */
export const refusal = (time: string, now: number) => (time > textOf(now) ? '' : '预约时间已过，请重新选择')
