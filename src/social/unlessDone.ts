import { Lost } from '@/shell/api/errors'

/**
 * `call(...).catch(unlessDone(check))`: when the response gets lost, checks once whether the server has done it all the
 * same. For commands that do no harm when they are sent again.
 */
export const unlessDone = (isDone: () => Promise<boolean>) => async (error: unknown) => {
  if (!(error instanceof Lost) || !(await isDone())) throw error
}
