import type { Account } from '../core/accounts.ts'
import { storeOf } from './storeModel.ts'

/** Stores of the mall that also have a nearby shop, with its id. */
const nearbyShops: Record<string, string | undefined> = { s11: 'n41' }

/** The ids of the shops of a user's store; none until it is open. */
export function shopsOf(account: Account) {
  const { AuditStatus, ShopId } = storeOf(account)
  const ids = AuditStatus === 1 ? [ShopId, nearbyShops[ShopId]] : []
  return ids.filter(id => id !== undefined)
}

export const isOwnShop = (account: Account | undefined, shopId: string) =>
  !!account && shopsOf(account).includes(shopId)
