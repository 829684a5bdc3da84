import { sharePath } from '@/shell/landing/sharePath'

/** A coupon that the user holds. Amounts are in yuan. */
export interface UserCoupon {
  CouponsId: string
  CouponsName: string
  Amount: number
  AmountType?: number
  Conditions: number
  /** 2 counts from any sum, whatever `Conditions` says. */
  CouponsType: number
  /** 1 usable, 2 expired, 3 used. */
  CouponsState: number
  EndTime: string
  Rules: string
  /** "Admin" for a coupon that counts in the whole mall. */
  ShopId: string
  /** 1 a mall shop, 2 a shop nearby. */
  ShopType: number
}

/** A coupon that a shop lets users take. */
export interface ShopCoupon {
  CouponsID: string
  CouponsName: string
  Amount: number
  /** 1 yuan off, 2 a rate. */
  AmountType: number
  Conditions: number
  EndTime: string
  ShopId: string
  /** Whether the user may take one more. */
  ReceiveState: boolean
  CouponsNumber: number
  UserLimit: number
}

/** A gift that the user holds. */
export interface Gift {
  /** 1 a coupon, 2 goods. */
  GiftType: number
  /** 1 for a voucher that is exchanged for goods of a gift bag. */
  RecommenderGift: number
  /** Of a voucher: 1 usable, 2 exchanged. */
  RecommenderGiftStatus: number
  RARId: string
  Name: string
  Amount: number
  Conditions: string
  EndTime: string
  ImagePath: string
  ProductId: string
  ProductSpecsId: string
  ProductSpecs: string
  CharmValue: number
  CharmvalueGiftId: string
  CharmValueRecordID: string
  GiftRecordId: string
}

export const ownThreshold = ({ CouponsType, Conditions, Amount }: UserCoupon) =>
  CouponsType === 2 || !Number(Conditions) ? '无门槛' : `满${Conditions}减${Amount}`

export const shopThreshold = ({ Conditions, Amount }: ShopCoupon) =>
  Number(Conditions) > 0 ? `满${Conditions}减${Amount}` : ''

/** Where the user can spend a coupon; undefined when nobody knows. */
export function shopOfCoupon({ ShopId, ShopType }: UserCoupon) {
  if (ShopId === 'Admin') return { path: 'navPage/livePage/goodsList' }
  if (ShopType === 1) return { path: 'communityPage/mine/minedata/storegoods/storegoods', query: { storeid: ShopId } }
  if (ShopType === 2) return { path: 'navPage/localityPage/shopDetails', query: { shopId: ShopId } }
}

/** A shop's coupon after the user has taken one more of it. */
export function afterTaking(coupon: ShopCoupon): ShopCoupon {
  const CouponsNumber = coupon.CouponsNumber + 1
  return { ...coupon, CouponsNumber, ReceiveState: CouponsNumber === coupon.UserLimit ? false : coupon.ReceiveState }
}

/** The path of the page on which a friend claims a gift: for a coupon with what it is worth, else with the goods. */
export function giftPath(gift: Gift, phone: string) {
  const about: Record<string, string> =
    gift.GiftType === 1
      ? { conditions: gift.Conditions, price: String(gift.Amount), time: gift.EndTime }
      : { productId: gift.ProductId, productSpecsId: gift.ProductSpecsId }
  return sharePath('navPage/present/gift', { type: gift.GiftType, giftRecordId: gift.GiftRecordId, ...about }, phone)
}

/** What the order page of a goods gift needs to know of it. */
export const giftOrder = (gift: Gift) => ({
  ImagePath: gift.ImagePath,
  ProductName: gift.Name,
  speTitle: gift.ProductSpecs,
  Quantity: 1,
  productSpecsId: gift.ProductSpecsId,
  productId: gift.ProductId,
  deliveryId: '',
  charmValueRecordID: gift.CharmValueRecordID,
  giftRecordId: gift.GiftRecordId,
})
