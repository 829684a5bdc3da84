const MOST = 4

/** Wraps a question that many rows ask: a few are on their way at once, the others wait for their turn. */
export function fewAtOnce<Args extends unknown[], Answer>(ask: (...args: Args) => Promise<Answer>) {
  const waiting: (() => void)[] = []
  let running = 0
  return async (...args: Args): Promise<Answer> => {
    if (running < MOST) running++
    else await new Promise<void>(resolve => waiting.push(resolve))
    try {
      return await ask(...args)
    } finally {
      // whoever is next takes over the place
      const next = waiting.shift()
      if (next) next()
      else running--
    }
  }
}
