import type { NearbyShopRow } from '@/shell/parts/NearbyShop.vue'

/** What can be searched for; the servers' `classId`. */
export const GOODS = 1
export const SHOPS = 2

/** How many matches a term has of one kind. */
export interface ClassCount {
  ClassId: number
  CountInt: number
}

/** The kind that the results open with: the first one with matches. */
export const firstClass = (counts?: ClassCount[] | null) =>
  counts?.find(({ ClassId, CountInt }) => ClassId !== 0 && CountInt > 0)?.ClassId ?? GOODS

/** A shop that was found. Of a mall shop no more than its name and picture is known. */
export interface FoundShop extends NearbyShopRow {
  ShopType: number
}
