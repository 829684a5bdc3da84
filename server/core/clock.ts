/** How far the clock is turned back while the past is made up, in milliseconds. */
let back = 0
const waiting: { at: number; step: () => void }[] = []

/** The time by which everything is recorded. */
export const now = () => Date.now() - back

/**
 * How long something takes that begins now. Half a minute here stands for a day or two in the world outside, and what
 * begins in the past takes those days: it stays as it is while somebody looks at it.
 */
export const takes = (ms: number) => (back ? ms * 3600 : ms)

const LONGEST_TIMER = 2 ** 31 - 1
const start = (ms: number, step: () => void) => void setTimeout(step, Math.min(ms, LONGEST_TIMER)).unref()

/** Does by itself what comes some time after now. */
export function later(ms: number, step: () => void) {
  if (back) waiting.push({ at: now() + takes(ms), step })
  else start(ms, step)
}

/** Turns the clock to so many days ago, each time to fewer. What came by itself until then has happened. 0 is now. */
export function daysAgo(days: number) {
  const until = Date.now() - days * 86400000
  for (;;) {
    waiting.sort((one, other) => one.at - other.at)
    if (!waiting.length || waiting[0].at > until) break
    const { at, step } = waiting.shift()!
    back = Date.now() - at
    step()
  }
  back = Date.now() - until
  if (days) return
  back = 0
  for (const { at, step } of waiting.splice(0)) start(at - Date.now(), step)
}
