import type { Ref } from 'vue'
import { Refused } from '@/shell/api/errors'
import { notice } from '@/shell/page/dialogs'

/**
 * `call(...).catch(reasonIn(failure))`: the server has no such product, shop or order. Loading again wouldn't help, so
 * the page shows the reason and leads elsewhere.
 */
export const reasonIn =
  (failure: Ref<string>) =>
  (error: unknown): undefined => {
    if (!(error instanceof Refused)) throw error
    failure.value = error.message
  }

/** `await isAccepted(call(...))`: tells the user of a refusal, after which the caller goes on. */
export const isAccepted = (command: Promise<unknown>) =>
  command.then(
    () => true,
    error => {
      if (!(error instanceof Refused)) throw error
      notice(error.message)
      return false
    },
  )
