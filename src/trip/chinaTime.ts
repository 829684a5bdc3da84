// The rental side sends and expects times in China's time zone, without naming it.

const AHEAD = 8 * 3600

/** Formats seconds since 1970 as 2024/01/05 08:03:09. */
export const chinaTime = (seconds: number) =>
  seconds ? new Date((seconds + AHEAD) * 1000).toISOString().slice(0, 19).replace(/-/g, '/').replace('T', ' ') : ''

/** Parses such a text to milliseconds. Months and days may lack the leading zero. NaN when there is no time in it. */
export function chinaMoment(text: string) {
  const [year, month, day, hours, minutes, seconds] = (text.match(/\d+/g) ?? []).map(Number)
  return Date.UTC(year, month - 1, day, hours, minutes, seconds) - AHEAD * 1000
}
