// Servers send and take times without a zone, as clocks in China show them, wherever the phone is.

const AHEAD = 8 * 3600

/** Formats seconds since 1970 as 2024/01/05 08:03:09. */
export const chinaTime = (seconds: number) =>
  seconds ? new Date((seconds + AHEAD) * 1000).toISOString().slice(0, 19).replace(/-/g, '/').replace('T', ' ') : ''

/** The moment of such a text in milliseconds. Months and days may lack a zero. NaN when there is no date. */
export function chinaMoment(text: string) {
  const [year, month, day, hours = 0, minutes = 0, seconds = 0] = (text.match(/\d+/g) ?? []).map(Number)
  return Date.UTC(year, month - 1, day, hours, minutes, seconds) - AHEAD * 1000
}
