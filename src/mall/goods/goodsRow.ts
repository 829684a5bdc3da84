import { id, number, optional, type Read, record, text } from '@/shell/api/record'

/** `ShopType`: a shop that sends its goods, or one that customers visit. */
export const MALL_SHOP = 1
export const NEARBY_SHOP = 2

/** `ActiveProductType`: the activity that a product is in. 0 is none. */
export const FLASH_SALE = 1
export const MEMBER_BARGAIN = 2
export const SPECIAL_PRICE = 3
export const PLATFORM_ACTIVITY = 4

/** `PromotionStatus`: the state of a product's promotion. */
export const NOT_BEGUN = 0
export const RUNNING = 1

/** A product in a list. Prices are in yuan. */
export const GoodsRow = record({
  ProductId: id,
  ShopType: optional(number),
  ImagePath: text,
  ProductName: text,
  ActiveProductType: number,
  ActivityPrice: number,
  MemberPrice: number,
  Price: number,
})
/** Lists of the mall alone leave out the `ShopType`. */
export type GoodsRow = Omit<Read<typeof GoodsRow>, 'ShopType'> & { ShopType?: number }
