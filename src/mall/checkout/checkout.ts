import { complete } from '@/shell/answer'
import { cents, yuan } from '@/shell/money'
import type { MallOrder } from '../orders/order'

/** Goods that are about to be ordered. Prices are in yuan. */
export interface OrderedGoods {
  ImagePath: string
  ProductName: string
  ProductSpecs: string
  Quantity: number
  Price: number
  ActivityPrice: number
  /** 0 none, 1 flash sale, 2 member bargain, 3 special price, 4 platform activity. */
  ActiveProductType: number
  PromotionStatus: number
}

/** What one shop sells, as the server confirms it. Amounts are in yuan. */
export interface ConfirmedShop {
  ShopId: string
  ShopName: string
  ShopPortraitImageUrl: string
  ConfirmOrderProduct: OrderedGoods[]
  Freight: number
  VIPDiscountAmount: number
  CommonActivityDiscountAmount: number
  /** With freight, before coupon, platform activity and carbon points. */
  Subtotal: number
  /** The coupon that the server proposes. */
  FavorableCoupons?: string
  FavorableCouponsAmount?: number
}

/** What carbon points take off in one shop. */
export interface CarbonEntry {
  ShopId: string
  ExchangeAmount: number
  /** They can be used here. */
  IsCarbonIntegral: boolean
  /** They are used. */
  IsUseCarbonIntegral: boolean
}

/** A shop's part of the order with what the user chose for it. */
export interface ShopOrder extends ConfirmedShop, Partial<Omit<CarbonEntry, 'ShopId'>> {
  /** The chosen coupon, or ''. */
  couponsId: string
  discountPrice: number
  remarks: string
}

export interface Coupon {
  CouponsId: string
  CouponsName: string
  /** "Admin" for one that every shop takes. */
  ShopId: string
  /** 2 has no threshold. */
  CouponsType: number
  Conditions: number
  Amount: number
  /** 1 yuan, 2 a rate. */
  AmountType: number
  /** 1 usable, 2 expired. */
  CouponsState: number
  EndTime: string
}

/** A newly confirmed shop starts with the server's coupon and keeps the remark that was typed for it. */
export const openOrder = (shop: ConfirmedShop, before: ShopOrder[]): ShopOrder => ({
  ...complete(shop, { numbers: ['Subtotal', 'Freight'], lists: ['ConfirmOrderProduct'] }),
  couponsId: shop.FavorableCoupons || '',
  discountPrice: shop.FavorableCouponsAmount || 0,
  remarks: before.find(({ ShopId }) => ShopId === shop.ShopId)?.remarks ?? '',
})

export const isActivityGoods = ({ ActiveProductType: type, PromotionStatus }: OrderedGoods) =>
  type === 1 ? PromotionStatus === 1 : [2, 3, 4].includes(type)

const goodsSum = (shop: ShopOrder) => cents(shop.Subtotal) - cents(shop.Freight)

/** What the goods cost that are in no activity, in cents: only they count for coupons. */
export const plainSum = (shop: ShopOrder) =>
  shop.ConfirmOrderProduct.filter(isActivityGoods).reduce(
    (left, goods) => left - cents(goods.ActivityPrice) * goods.Quantity,
    goodsSum(shop),
  )

/** What a shop's part costs in the end, in cents. */
export function subtotalOf(shop: ShopOrder, isRuleOn: boolean) {
  const activity = isRuleOn ? cents(shop.CommonActivityDiscountAmount) : 0
  const carbon = shop.IsUseCarbonIntegral ? cents(shop.ExchangeAmount) : 0
  return Math.max(0, cents(shop.Subtotal) - cents(shop.discountPrice) - activity - carbon)
}

const isPlatformCoupon = (coupon: Coupon) => coupon.ShopId === 'Admin'

/** The coupons that a shop can choose from: its own and the platform's, without those that another shop has. */
export const couponsFor = (shop: ShopOrder, orders: ShopOrder[], coupons: Coupon[]) =>
  coupons.filter(
    coupon =>
      (isPlatformCoupon(coupon) || coupon.ShopId === shop.ShopId) &&
      !orders.some(other => other.ShopId !== shop.ShopId && other.couponsId === coupon.CouponsId),
  )

/** Why no coupon can be chosen for a shop, or ''. */
export function whyNoCoupons(shop: ShopOrder, coupons: Coupon[]) {
  if (!coupons.length) return '暂无可用优惠券'
  if (plainSum(shop) === 0) return '活动商品暂不支持使用优惠券'
  const fits = coupons.some(coupon => isPlatformCoupon(coupon) || coupon.ShopId === shop.ShopId)
  return fits ? '' : '暂无可用优惠券'
}

/** Why a coupon doesn't count for a shop's goods, or ''. Only the platform's own may do without a threshold. */
export function whyNotCoupon(coupon: Coupon, shop: ShopOrder) {
  const isFree = isPlatformCoupon(coupon) && coupon.CouponsType !== 1
  if (isFree || cents(coupon.Conditions) <= plainSum(shop)) return ''
  return `优惠券满${coupon.Conditions}元可以使用（不含运费,活动商品暂不支持叠加优惠券）`
}

export const couponWorth = (coupon: Coupon) =>
  isPlatformCoupon(coupon) ? '通用券' : `满${coupon.Conditions}减${coupon.Amount}`

export function couponAction({ CouponsId, CouponsState }: Coupon, shop: ShopOrder) {
  if (CouponsId === shop.couponsId) return '取消使用'
  return ['', '使用', '已过期'][CouponsState] ?? '不可使用'
}

/** What the answer to an order would have told, had it arrived; undefined when no order has come since. */
export function madeSince(before: MallOrder[], now: MallOrder[]) {
  const made = now.filter(order => !before.some(({ OrdersId }) => OrdersId === order.OrdersId))
  if (!made.length) return undefined
  const Amount = yuan(made.reduce((sum, order) => sum + cents(order.AmountSubTotal), 0))
  const PaySuccess = made.every(order => order.ProcessStatus !== 10)
  return { ErrorCode: 200, Data: { OrderId: made.map(order => order.OrdersId), Amount, PaySuccess }, Msg: '' }
}

/** The chosen coupons as the server takes them. */
export const chosenCoupons = (orders: ShopOrder[]) =>
  orders.filter(shop => shop.couponsId).map(({ ShopId, couponsId }) => ({ shopId: ShopId, couponsId }))
