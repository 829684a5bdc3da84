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

/** A shop that was found. What follows its name is known of shops nearby alone. */
export interface FoundShop {
  ShopId: string
  /** 1 a mall shop, 2 a shop nearby. */
  ShopType: number
  ShopPortraitImageUrl: string
  ShopName: string
  ShopReviews: number
  /** What one person spends there, in yuan. */
  Consumption: number
  ShopCategory: string
  /** In km from the phone. */
  Distance: number
}
