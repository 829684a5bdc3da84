import type { Account } from '../core/accounts.ts'
import { storeOf } from './stores.ts'

/** A store of the mall may also have a place that people visit; it is listed among the shops nearby. */
const places: Record<string, string | undefined> = { s11: 'n41' }

/** Where a user's store sells; nowhere as long as it isn't open. */
export function shopsOf(account: Account) {
  const { AuditStatus, ShopId } = storeOf(account)
  const ids = AuditStatus === 1 ? [ShopId, places[ShopId]] : []
  return ids.filter(id => id !== undefined)
}

export const isOwnShop = (account: Account | undefined, shopId: string) =>
  !!account && shopsOf(account).includes(shopId)
