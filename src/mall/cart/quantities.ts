import { quietCall } from '@/shell/api/call'
import { orNotice } from '@/shell/api/refused'
import type { CartRow } from './cart'

/**
 * Sends changed quantities to the server, one call at a time for each row, so that the last one counts. After a lost
 * response `stored` asks which one the server has.
 */
export function useQuantities(saved: (row: CartRow) => unknown, stored: (row: CartRow) => Promise<number | undefined>) {
  const saving = new Map<CartRow, Promise<boolean>>()

  function bindChange(row: CartRow, quantity: number) {
    if (!(quantity >= row.min && quantity <= row.max)) return
    row.Quantity = quantity
    if (saving.has(row)) return
    const change = save(row).finally(() => saving.delete(row))
    saving.set(row, change)
    return change
  }

  /** Resolves with whether the server has accepted the last quantity. */
  async function save(row: CartRow) {
    let isTaken = true
    try {
      while (row.Quantity !== row.Quantitys) {
        const quantity = row.Quantity
        const update = quietCall('CartProduct/UpdateCart', { cartId: row.CartId, quantity })
        isTaken = !!(await update.then(() => true, orNotice()))
        if (isTaken) row.Quantitys = quantity
        // after a refusal only another quantity is worth a try
        else if (row.Quantity === quantity) break
      }
    } catch (error) {
      row.Quantitys = (await stored(row)) ?? row.Quantitys
      if (row.Quantity !== row.Quantitys) throw error
    } finally {
      row.Quantity = row.Quantitys
    }
    await saved(row)
    return isTaken
  }

  return { bindChange, allTaken: async () => (await Promise.all(saving.values())).every(Boolean) }
}
