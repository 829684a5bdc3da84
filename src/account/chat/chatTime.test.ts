import { afterEach, expect, it, vi } from 'vitest'
import { chatTime, timesAbove } from './chatTime'

afterEach(() => vi.useRealTimers())

it.each([
  ['2026-03-05 10:00:00', '2026-03-05 09:59:30', '刚刚'],
  ['2026-03-05 10:00:00', '2026-03-05 09:00:00', '60分钟前'],
  ['2026-03-05 00:10:00', '2026-03-04 23:50:00', '20分钟前'],
  ['2026-03-05 10:00:00', '2026-03-05 08:05:00', '08:05'],
  ['2026-03-05 10:00:00', '2026-03-04 20:00:00', '昨天 20:00'],
  ['2026-03-05 23:00:00', '2026-03-04 00:10:00', '昨天 00:10'],
  ['2026-03-05 10:00:00', '2026-03-02 09:00:00', '周一 09:00'],
  ['2026-03-05 10:00:00', '2026-02-27 11:00:00', '02/27 11:00'],
  // across the end of a month
  ['2026-04-01 10:00:00', '2026-03-31 14:00:00', '昨天 14:00'],
  ['2026-04-01 01:00:00', '2026-03-30 23:00:00', '周一 23:00'],
  ['2026-03-05 10:00:00', '2025-01-20 09:00:00', '2025/01/20'],
])('seen at %s, a message of %s reads %s', (now, sent, text) => {
  vi.useFakeTimers({ now: new Date(now) })
  expect(chatTime(new Date(sent).getTime())).toBe(text)
})

it('tells the time of the first message, and of those after five quiet minutes', () => {
  const times = timesAbove([1000, 1299, 1599, 1500, 1801].map(time => ({ time })))
  expect(Array.from(times.keys(), ({ time }) => time)).toEqual([1000, 1599, 1801])
})
