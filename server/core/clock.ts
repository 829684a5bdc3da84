/** How far the clock is turned back while seed data is created, in milliseconds. */
let back = 0
const waiting: { at: number; step: () => void }[] = []

/** The current time of the local services. */
export const now = () => Date.now() - back

/**
 * How long a simulated process takes that starts now. Half a minute stands for a day or two in reality. Seed data uses the
 * real duration, so that it doesn't change while somebody looks at it.
 */
export const takes = (ms: number) => (back ? ms * 3600 : ms)

const LONGEST_TIMER = 2 ** 31 - 1
const start = (ms: number, step: () => void) => void setTimeout(step, Math.min(ms, LONGEST_TIMER)).unref()

/** Runs a step after some time, by the clock of the local services. */
export function later(ms: number, step: () => void) {
  if (back) waiting.push({ at: now() + takes(ms), step })
  else start(ms, step)
}

/** Has a step of the seed data run so many days ago: the next `turnClockBack` runs them all in the order of time. */
export const daysAgo = (days: number, step: () => void) => void waiting.push({ at: Date.now() - days * 86400000, step })

/** Sets the clock to so many days ago and runs the steps that are due by then. Each call has to be later than the one before; 0 is now. */
export function turnClockBack(days: number) {
  const until = Date.now() - days * 86400000
  for (;;) {
    waiting.sort((one, other) => one.at - other.at)
    if (!waiting.length || waiting[0].at > until) break
    const { at, step } = waiting.shift()!
    // a step may last beyond the start of the next one
    back = Math.min(back || Infinity, Date.now() - at)
    step()
  }
  back = Date.now() - until
  if (days) return
  back = 0
  for (const { at, step } of waiting.splice(0)) start(at - Date.now(), step)
}

/** A moment as servers write it: China local time without a zone. */
export function stamp(time: Date | number) {
  const date = new Date(time)
  const two = (value: number) => String(value).padStart(2, '0')
  return (
    [date.getFullYear(), two(date.getMonth() + 1), two(date.getDate())].join('-') +
    ' ' +
    [date.getHours(), date.getMinutes(), date.getSeconds()].map(two).join(':')
  )
}

let orders = 0
/** The number by which people name an order: its time and four more digits, which tell orders of one second apart. */
export const orderCode = (created: number) =>
  stamp(created).replace(/\D/g, '') + String(++orders % 10000).padStart(4, '0')
