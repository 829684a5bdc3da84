import { notice } from '@/shell/page/dialogs'
import { isLost } from '@/shell/api/errors'
import { $request } from '@/shell/api/request'
import type { CartRow } from './cart'

/**
 * Sends changed quantities to the server, one call at a time for each row, so that the last one counts. When an answer
 * gets lost only the server knows what lies in the cart, and `reload` asks it.
 */
export function useQuantities(saved: (row: CartRow) => unknown, reload: () => Promise<unknown>) {
  const saving = new Map<CartRow, Promise<boolean>>()

  function bindChange(row: CartRow, quantity: number) {
    if (!(quantity >= row.min && quantity <= row.max)) return
    row.Quantity = quantity
    if (saving.has(row)) return
    const call = save(row).finally(() => saving.delete(row))
    saving.set(row, call)
    return call
  }

  /** Resolves with whether the server has taken what was wanted last. */
  async function save(row: CartRow) {
    let isTaken = true
    try {
      while (row.Quantity !== row.Quantitys) {
        const quantity = row.Quantity
        const { ErrorCode, Msg } = await $request({
          url: 'CartProduct/UpdateCart',
          method: 'POST',
          data: { cartId: row.CartId, quantity },
          showLoading: false,
        })
        isTaken = ErrorCode === 200
        if (isTaken) row.Quantitys = quantity
        else notice(Msg)
        // after a refusal only a newer wish is worth another try
        if (!isTaken && row.Quantity === quantity) break
      }
    } catch (error) {
      if (isLost(error)) await reload()
      throw error
    } finally {
      row.Quantity = row.Quantitys
    }
    await saved(row)
    return isTaken
  }

  return { bindChange, allTaken: async () => (await Promise.all(saving.values())).every(Boolean) }
}
