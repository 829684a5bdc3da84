import type { Ref } from 'vue'
import { Refused } from '@/shell/api/errors'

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
