import { flag, id, list, number, optional, type Read, record, text } from '@/shell/api/record'
import { priceText } from '@/shell/text/money'
import { FLASH_SALE, MEMBER_BARGAIN, NOT_BEGUN, PLATFORM_ACTIVITY, RUNNING, SPECIAL_PRICE } from './goodsRow'

/** A variant of a product. Prices are in yuan. */
export const Spec = record({
  ProductSpecsId: id,
  Colour: text,
  Size: text,
  Price: number,
  MemberPrice: number,
  ActivityPrice: number,
  StockAmount: number,
  ActivityStockAmount: number,
  PreSaleTime: text,
})
export type Spec = Read<typeof Spec>

/** A product with everything that its page shows. Prices are in yuan. */
export const ProductInfo = record({
  ProductId: id,
  ProductName: text,
  ProductDescribe: text,
  ProductDetails: text,
  ProductImageList: list(record({ ImagePath: text })),
  Price: number,
  MemberPrice: number,
  ActivityPrice: number,
  VIPDiscountAmount: number,
  ActiveProductType: number,
  /** Undefined outside of flash sales, where some servers send none: then the activity is on. */
  PromotionStatus: optional(number),
  /** When today's flash sale begins. */
  StartTime: text,
  /** The hours, minutes and seconds that a running flash sale has left. */
  EndTime: text,
  PreSaleTime: text,
  PurchaseNumber: number,
  MaxBuyCount: number,
  ProductOrderCount: number,
  IsCollection: flag,
  IsMerchant: flag,
  IsFreeShipping: flag,
  ShopCityName: text,
  ShopId: id,
  ShopName: text,
  ShopPortraitImageUrl: text,
  UserSig: text,
  ProductSpecsList: list(Spec),
})
export type ProductInfo = Read<typeof ProductInfo>

type Limits = Pick<ProductInfo, 'MaxBuyCount' | 'ProductOrderCount'>

/** Pieces of a spec in stock. An activity has its own stock. */
export const stockOf = ({ PromotionStatus }: Pick<ProductInfo, 'PromotionStatus'>, spec: Spec) =>
  PromotionStatus !== NOT_BEGUN && spec.ActivityPrice ? spec.ActivityStockAmount : spec.StockAmount

const leftToBuy = ({ MaxBuyCount, ProductOrderCount }: Limits) => MaxBuyCount - ProductOrderCount

/** The most pieces that stock and purchase limit allow. */
export const mostOf = (goods: Limits, stock: number) => Math.max(0, Math.min(leftToBuy(goods), stock))

/** Why a user can't buy so many pieces, or ''. */
export function whyNot(goods: Limits & Pick<ProductInfo, 'IsMerchant'>, stock: number, quantity: number) {
  if (goods.IsMerchant) return '您不可以购买自己店铺的商品哦~'
  if (stock < quantity) return '库存不足'
  if (leftToBuy(goods) < quantity) return '您已超过限购数量哦'
  return ''
}

export const specText = ({ Colour, Size }: Pick<Spec, 'Colour' | 'Size'>) => [Colour, Size].filter(Boolean).join('*')

/** "2023-03-05 ..." reads 3月05日前发货. */
export const preSaleText = (date: string) => `${Number(date.slice(5, 7))}月${date.slice(8, 10)}日前发货`

/** The price band under the pictures. */
export interface PriceBand {
  title: string
  price: number
  old?: string
  isOldStruck?: boolean
  /** Price and start of a flash sale later today. */
  soon?: { price: number; start: string }
  /** The time that a running flash sale has left, in ms. */
  left?: number
}

/** Hours, minutes and perhaps seconds in ms; undefined for any other text. */
const duration = (text: string) => {
  const [hours, minutes, seconds = 0] = text.split(':').map(Number)
  const ms = ((hours * 60 + minutes) * 60 + seconds) * 1000
  return ms >= 0 ? ms : undefined
}

/** The activity whose price counts now: none outside the hours of a flash sale. */
export const activityNow = ({ ActiveProductType, PromotionStatus }: ProductInfo) =>
  ActiveProductType === FLASH_SALE && PromotionStatus !== RUNNING ? 0 : ActiveProductType

const DAY = 24 * 3600000
/** How late a sale may begin by the phone's clock, and how often the page checks until then. */
const LATE = 5 * 60000
const MOMENT = 5000
const MINUTE = 60000

/** The time until a flash sale begins, in ms. `StartTime` is a time of day in China. */
export function untilSale({ ActiveProductType, PromotionStatus, StartTime }: ProductInfo, now = Date.now()) {
  const start = duration(StartTime)
  if (ActiveProductType !== FLASH_SALE || PromotionStatus !== NOT_BEGUN || start === undefined) return
  const left = (((start - now - 8 * 3600000) % DAY) + DAY) % DAY
  // the phone's clock may be wrong
  return left > DAY - LATE ? MOMENT : Math.min(left, MINUTE)
}

/** The band of goods in an activity; goods without one have none. */
export function priceBand(goods: ProductInfo): PriceBand | undefined {
  const { ActiveProductType, PromotionStatus, ActivityPrice: price } = goods
  const list = `￥${priceText(goods.Price)}`
  if (ActiveProductType === FLASH_SALE) {
    if (PromotionStatus === RUNNING)
      return { title: '限时抢购', price, old: list, isOldStruck: true, left: duration(goods.EndTime) }
    const soon = PromotionStatus === NOT_BEGUN ? { price, start: `今日${goods.StartTime.slice(0, 5)}开抢` } : undefined
    return { title: '会员价', price: goods.MemberPrice, old: `${list}原价`, soon }
  }
  if (ActiveProductType === MEMBER_BARGAIN) return { title: '会员惊爆价', price, old: `原价 ${list}` }
  if (ActiveProductType === SPECIAL_PRICE) return { title: '超值特价', price, old: list, isOldStruck: true }
  if (ActiveProductType === PLATFORM_ACTIVITY) return { title: '活动价', price, old: `原价 ${list}` }
}

/** The prices of a spec apart from its list price. */
export function specPrices(goods: Pick<ProductInfo, 'ActiveProductType' | 'PromotionStatus'>, spec: Spec) {
  const isSpecial = goods.ActiveProductType === SPECIAL_PRICE
  const isRunning = isSpecial ? goods.PromotionStatus !== NOT_BEGUN : goods.PromotionStatus === RUNNING
  const prices: { price: number; label: string }[] = []
  if (isRunning && spec.ActivityPrice) prices.push({ price: spec.ActivityPrice, label: isSpecial ? '特价' : '活动价' })
  if (goods.PromotionStatus !== RUNNING && goods.ActiveProductType !== PLATFORM_ACTIVITY)
    prices.push({ price: spec.MemberPrice, label: '会员价' })
  return prices
}

/** The opacity of the top bar at a scroll offset in px. */
export const barOpacity = (top: number) => (top > 50 ? Math.min(1, top / 400) : 0.2)
