const MOST = 4

/** Wraps a request that many rows send: a few run at the same time, the others wait. */
export function fewAtOnce<Args extends unknown[], Answer>(ask: (...args: Args) => Promise<Answer>) {
  const waiting: (() => void)[] = []
  let running = 0
  return async (...args: Args): Promise<Answer> => {
    if (running < MOST) running++
    else await new Promise<void>(resolve => waiting.push(resolve))
    try {
      return await ask(...args)
    } finally {
      // the next one takes over the free place
      const next = waiting.shift()
      if (next) next()
      else running--
    }
  }
}
