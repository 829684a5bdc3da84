import { flag, id, list, number, type Read, record, text } from '@/shell/api/record'
import { ShopCoupon } from './coupon'

/** A shop nearby. Money is in yuan. */
export const ShopDetails = record({
  ShopName: text,
  PictureList: list(record({ PictureUrl: text })),
  /** Stands in for pictures. */
  ShopPortraitImageUrl: text,
  BusinessTime: text,
  /** What one person spends there. */
  Consumption: number,
  /** Average score, 0 to 5. */
  ShopReviews: number,
  Telephone: text,
  ShopAddress: text,
  /** In km from the point that was asked for. */
  Distance: number,
  ShopLatitude: number,
  ShopLongitude: number,
  ShopCouponsList: list(ShopCoupon),
  /** It is among the user's favourites. */
  Collection: flag,
})
export type ShopDetails = Read<typeof ShopDetails>

const MOST_PICTURES = 4

/** The pictures on top of its page: the first few, or its own one. The rest has a page of its own. */
export function topPictures({ PictureList, ShopPortraitImageUrl }: ShopDetails) {
  const pictures = PictureList.map(({ PictureUrl }) => PictureUrl).slice(0, MOST_PICTURES)
  return { pictures: pictures.length ? pictures : [ShopPortraitImageUrl], hasMore: pictures.length === MOST_PICTURES }
}

const meal = {
  ProductId: id,
  ProductName: text,
  /** What is in it, in a few words. */
  ProductLabel: text,
  ImagePath: text,
  MemberPrice: number,
  Price: number,
  StockAmount: number,
}
/** A set meal in the list of a shop. */
export const MealRow = record(meal)
export type MealRow = Read<typeof MealRow>

export const MealDetails = record({
  ...meal,
  ShopId: id,
  ShopName: text,
  ProductSpecsId: id,
  Score: number,
  ProductDetailsList: list(record({ ProductDetailsName: text, Quantity: number, Price: number })),
  /** How long it can be used, such as "90天". */
  ValidPeriod: text,
  /** What to mind, or ''. */
  ProductDescribe: text,
  IsCollection: flag,
  /** The shop is the user's own. */
  IsMerchant: flag,
})
export type MealDetails = Read<typeof MealDetails>
