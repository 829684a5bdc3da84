import { Lost } from '@/shell/api/errors'

/**
 * `call(...).catch(unlessDone(look))`: when the response gets lost, looks once whether the server has done it all the same,
 * and resolves with what it finds. For commands that do no harm when they are sent again.
 */
export const unlessDone =
  <Done>(look: () => Promise<Done>) =>
  async (error: unknown) => {
    const done = error instanceof Lost && (await look())
    if (!done) throw error
    return done
  }
