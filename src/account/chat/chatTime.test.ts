import { afterEach, describe, expect, it, vi } from 'vitest'
import { dateTimeFliter, updateTimeShow } from './chatTime'

describe('the time above a chat bubble', () => {
  afterEach(() => vi.useRealTimers())
  it.each([
    ['2026-03-05 10:00:00', '2026-03-05 9:59:30', '刚刚'],
    ['2026-03-05 10:00:00', '2026-03-05 9:00:00', '60分钟前'],
    ['2026-03-05 10:00:00', '2026-03-05 8:05:00', '08:05'],
    ['2026-03-05 10:00:00', '2026-03-04 20:00:00', '03/04'],
    ['2026-03-05 10:00:00', '2026-03-04 9:00:00', '昨天 09:00'],
    ['2026-03-05 10:00:00', '2026-03-02 9:00:00', '周一 09:00'],
    ['2026-03-05 10:00:00', '2026-02-27 11:00:00', '02/27 11:00'],
    // across the end of a month
    ['2026-04-01 01:00:00', '2026-03-30 23:00:00', '周一 23:00'],
    ['2026-04-01 10:00:00', '2026-03-31 14:00:00', '03/31'],
    ['2026-03-05 10:00:00', '2025-01-20 9:00:00', '2025/01/20'],
  ])('seen at %s, %s reads %s', (now, sent, expected) => {
    vi.useFakeTimers({ now: new Date(now) })
    expect(updateTimeShow(sent, '/', true)).toBe(expected)
  })

  it.each([
    [{}, '2026-02-01 9:05:03'],
    [{ kind: 3 }, '传参有误'],
    [{ kind: 2, twelveHour: true }, '上午 09:05:03'],
  ])('is written with %o', (options, expected) => {
    expect(dateTimeFliter('2026/02/01 09:05:03', options)).toBe(expected)
  })
})
