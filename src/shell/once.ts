import { isLost } from './errors'

/** Commands of which nobody knows what has become of them, with the question that tells. */
const doubts = new Map<string, () => Promise<unknown>>()
export const forgetDoubts = () => doubts.clear()

/** What an earlier try has done after all, or nothing. Whoever is to pay for a command asks this first. */
export async function earlierAnswer<Answer>(name: string) {
  const answer = await (doubts.get(name) as (() => Promise<Answer | undefined>) | undefined)?.()
  if (answer) doubts.delete(name)
  return answer
}

/**
 * Sends a command that must not be carried out twice, such as an order or a withdrawal. When its answer gets lost
 * the server is asked: `find` resolves with what the command has done, or with nothing. As long as no answer has
 * settled it, the next try, also of a page that was opened anew, asks again before it sends. `name` tells the
 * commands apart.
 */
export async function once<Answer>(
  name: string,
  send: () => Promise<Answer>,
  find: () => Promise<Answer | undefined>,
): Promise<Answer> {
  const settle = (answer: Answer) => {
    doubts.delete(name)
    return answer
  }
  const earlier = await earlierAnswer<Answer>(name)
  if (earlier) return earlier
  try {
    return settle(await send())
  } catch (error) {
    if (!isLost(error)) throw error
    // the first question is the one that knows how things stood before all tries
    if (!doubts.has(name)) doubts.set(name, find)
    const done = await (doubts.get(name) as typeof find)()
    if (done) return settle(done)
    throw error
  }
}
