import { Handled } from './errors'

/**
 * Wraps a question that may be asked again before its answer is there. Only the newest one's answer counts: for the
 * others the code after the await doesn't run.
 */
export function newest<Args extends unknown[], Answer>(ask: (...args: Args) => Promise<Answer>) {
  let asked = 0
  return async (...args: Args): Promise<Answer> => {
    const own = ++asked
    try {
      return await ask(...args)
    } finally {
      // neither an overtaken answer nor an overtaken failure counts
      if (own !== asked) throw new Handled('overtaken by a newer question')
    }
  }
}
