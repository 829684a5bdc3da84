import { flag, id, number, type Read, record, text } from '@/shell/api/record'
import { sharePath } from '@/shell/landing/sharePath'
import { paths } from '@/shell/page/paths'
import { personal } from '@/shell/store/personal'
import { MALL_SHOP, NEARBY_SHOP } from '../goods/goodsRow'

/** `CouponsState`: whether a coupon can be used. */
export const USABLE = 1
export const EXPIRED = 2

/** `AmountType` of a coupon that takes off a rate, where others take off yuan. */
export const RATE = 2

/** `CouponsType`: whether a coupon counts only from the sum in its `Conditions` on. */
export const WITH_THRESHOLD = 1
const WITHOUT_THRESHOLD = 2

const coupon = {
  CouponsId: id,
  CouponsName: text,
  /** "Admin" for one that counts in the whole mall. */
  ShopId: id,
  CouponsType: number,
  Conditions: number,
  Amount: number,
  AmountType: number,
  CouponsState: number,
  EndTime: text,
}
/** A coupon that somebody holds. Amounts are in yuan. */
export const Coupon = record(coupon)
export type Coupon = Read<typeof Coupon>
export const isGeneral = ({ ShopId }: Pick<Coupon, 'ShopId'>) => ShopId === 'Admin'

/** One of the user's own, in the list of them. */
export const UserCoupon = record({ ...coupon, Rules: text, ShopType: number })
export type UserCoupon = Read<typeof UserCoupon>

/** A coupon that a shop lets users take. */
export const ShopCoupon = record({
  CouponsID: id,
  CouponsName: text,
  Amount: number,
  AmountType: number,
  Conditions: number,
  EndTime: text,
  ShopId: id,
  /** Whether the user may take one more. */
  ReceiveState: flag,
  CouponsNumber: number,
  UserLimit: number,
})
export type ShopCoupon = Read<typeof ShopCoupon>

/** `GiftType`: what a gift is. */
export const COUPON = 1
export const GOODS = 2

/** A gift that the user holds. */
export const Gift = record({
  GiftType: number,
  /** 1 for a voucher, which is exchanged for goods of a gift bag. */
  RecommenderGift: number,
  /** Of a voucher: 1 usable, 2 exchanged. */
  RecommenderGiftStatus: number,
  RARId: id,
  Name: text,
  Amount: number,
  Conditions: text,
  EndTime: text,
  ImagePath: text,
  ProductId: text,
  ProductSpecsId: text,
  ProductSpecs: text,
  CharmValue: number,
  CharmvalueGiftId: id,
  CharmValueRecordID: id,
  GiftRecordId: id,
})
export type Gift = Read<typeof Gift>
export const isVoucher = ({ RecommenderGift }: Gift) => RecommenderGift === 1
export const isExchanged = ({ RecommenderGiftStatus }: Gift) => RecommenderGiftStatus === 2
/** The least sum for which a gift's coupon counts. */
export const giftThreshold = (conditions: string) => (Number(conditions) ? `满${conditions}元可用` : '无门槛')

export const ownThreshold = ({ CouponsType, Conditions, Amount }: Coupon) =>
  CouponsType === WITHOUT_THRESHOLD || !Conditions ? '无门槛' : `满${Conditions}减${Amount}`

export const shopThreshold = ({ Conditions, Amount }: ShopCoupon) =>
  Conditions > 0 ? `满${Conditions}减${Amount}` : ''

/** The page where a coupon can be spent, if there is one. */
export function shopOfCoupon(coupon: UserCoupon) {
  const { ShopId, ShopType } = coupon
  if (isGeneral(coupon)) return { path: paths.goodsList }
  if (ShopType === MALL_SHOP) return { path: paths.store, query: { storeid: ShopId } }
  if (ShopType === NEARBY_SHOP) return { path: paths.localShop, query: { shopId: ShopId } }
}

/** A shop's coupon after the user has taken one more of it. */
export function afterTaking(coupon: ShopCoupon): ShopCoupon {
  const CouponsNumber = coupon.CouponsNumber + 1
  return { ...coupon, CouponsNumber, ReceiveState: CouponsNumber === coupon.UserLimit ? false : coupon.ReceiveState }
}

/** The path of the page on which a friend claims a gift, with the value of a coupon or the ids of goods. */
export function giftPath(gift: Gift, phone: string) {
  const about: Record<string, string> =
    gift.GiftType === COUPON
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
export type GiftOrder = ReturnType<typeof giftOrder>
/** The goods gift whose order page opens next. */
export const giftToOrder = personal<GiftOrder | undefined>(() => undefined)
