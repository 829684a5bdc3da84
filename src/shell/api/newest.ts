import { Handled } from './errors'

/**
 * Wraps a request that may be repeated before its response has arrived. Only the latest response counts: older calls
 * end with a `Handled`.
 */
export function newest<Args extends unknown[], Answer>(ask: (...args: Args) => Promise<Answer>) {
  let asked = 0
  return async (...args: Args): Promise<Answer> => {
    const own = ++asked
    try {
      return await ask(...args)
    } finally {
      if (own !== asked) throw new Handled('overtaken by a newer question')
    }
  }
}
