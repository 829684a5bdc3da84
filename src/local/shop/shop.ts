import { complete, listOf } from '@/shell/api/answer'
import type { Coupon } from './coupon'

/** A coupon on the page of a shop. */
export interface ShopCoupon extends Coupon {
  CouponsID: string
  EndTime: string
  /** Whether the user may take it. */
  ReceiveState: boolean
}

/** A shop nearby. Money is in yuan. */
export interface ShopDetails {
  ShopName: string
  PictureList: { PictureUrl: string }[]
  /** Stands in for pictures. */
  ShopPortraitImageUrl: string
  BusinessTime: string
  /** What one person spends there. */
  Consumption: number
  /** Average score, 0 to 5. */
  ShopReviews: number
  Telephone: string
  ShopAddress: string
  /** In km from the point that was asked for. */
  Distance: number
  ShopLatitude: number
  ShopLongitude: number
  ShopCouponsList: ShopCoupon[]
  /** It is among the user's favourites. */
  Collection: boolean
}

export function readShop(shop: ShopDetails): ShopDetails {
  const whole = complete(shop, {
    numbers: ['Consumption', 'ShopReviews', 'Distance', 'ShopLatitude', 'ShopLongitude'],
    texts: ['ShopName', 'BusinessTime', 'Telephone', 'ShopAddress'],
    lists: ['PictureList', 'ShopCouponsList'],
  })
  return {
    ...whole,
    ShopCouponsList: whole.ShopCouponsList.map(coupon =>
      complete(coupon, { numbers: ['AmountType', 'Amount', 'Conditions'], texts: ['CouponsName', 'EndTime'] }),
    ),
  }
}

const MOST_PICTURES = 4

/** The pictures on top of its page: the first few, or its own one. The rest has a page of its own. */
export function topPictures({ PictureList, ShopPortraitImageUrl }: ShopDetails) {
  const pictures = PictureList.map(({ PictureUrl }) => PictureUrl).slice(0, MOST_PICTURES)
  return { pictures: pictures.length ? pictures : [ShopPortraitImageUrl], hasMore: pictures.length === MOST_PICTURES }
}

/** A set meal in the list of a shop. */
export interface MealRow {
  ProductId: string
  ProductName: string
  /** What is in it, in a few words. */
  ProductLabel: string
  ImagePath: string
  MemberPrice: number
  Price: number
  StockAmount: number
}

/** A set meal. */
export interface MealDetails extends MealRow {
  ShopId: string
  ShopName: string
  ProductSpecsId: string
  Score: number
  ProductDetailsList: { ProductDetailsName: string; Quantity: number; Price: number }[]
  /** How long it can be used, such as "90天". */
  ValidPeriod: string
  /** What to mind, or ''. */
  ProductDescribe: string
  IsCollection: boolean
  /** The shop is the user's own. */
  IsMerchant: boolean
}

const prices = ['MemberPrice', 'Price', 'StockAmount'] as const

export const readMeals = (rows: unknown) => listOf<MealRow>(rows).map(meal => complete(meal, { numbers: [...prices] }))

export const readMeal = (meal: MealDetails) =>
  complete(meal, {
    numbers: [...prices, 'Score'],
    texts: ['ShopName', 'ProductName', 'ProductLabel', 'ValidPeriod', 'ProductDescribe'],
    lists: ['ProductDetailsList'],
  })
