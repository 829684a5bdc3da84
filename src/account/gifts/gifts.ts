import { type GiftOrder, GOODS, Spec } from '@/mall'
import { storage } from '@/platform/storage'
import { mustHave, quietCall } from '@/shell/api/call'
import type { List } from '@/shell/api/doubts'
import { lists } from '@/shell/api/lists'
import { callOnce } from '@/shell/api/once'
import type { Paging } from '@/shell/api/pagedList'
import { id, list, number, paged, type Read, record, text } from '@/shell/api/record'

/** What points can be exchanged for. Amounts and prices are in yuan. */
const GiftOffer = record({
  /** `COUPON` or `GOODS`. */
  GiftType: number,
  CharmvalueGiftId: id,
  GiftName: text,
  /** Its price in points. */
  CharmValue: number,
  Price: number,
  /** How many are left, `ENDLESS` without end. */
  Num: number,
  /** What a coupon is worth. */
  Amount: number,
  ImagePath: text,
  /** The id of the coupon or of the goods. */
  Associated: id,
})
export type GiftOffer = Read<typeof GiftOffer>
const ENDLESS = -1

export const askForOffers = (page: Paging) => quietCall('CharmValue/QueryGiftList', page).then(paged(GiftOffer))

/** What can be done with a gift: it may be gone, or cost more points than there are. */
export function exchangeState({ Num, CharmValue }: Pick<GiftOffer, 'Num' | 'CharmValue'>, points = -1) {
  if (!Num) return 'gone'
  return (Num > 0 || Num === ENDLESS) && points >= CharmValue ? 'open' : 'closed'
}

/** The goods of a gift. Prices are in yuan. */
const GiftGoods = record({
  ProductName: text,
  ProductDetails: text,
  ProductImageList: list(record({ ImagePath: text })),
  Price: number,
  /** How many people have it from the points shop. */
  PurchaseVolume: number,
  ProductSpecsList: list(Spec),
})
export type GiftGoods = Read<typeof GiftGoods>

/** Loads them. A friend to whom they are given needs no login. */
export const askForGoods = async (productId = '', isFriend = false) =>
  mustHave(
    GiftGoods(await quietCall(isFriend ? 'Share/ShareProduct' : 'Product/QueryProductInfo', { productId })),
    '商品已下架',
  )

/** The index of the spec that is selected at first. */
export const firstInStock = ({ ProductSpecsList }: GiftGoods) =>
  Math.max(
    0,
    ProductSpecsList.findIndex(({ StockAmount }) => StockAmount > 0),
  )

/** What the page of some goods offers beside buying them; nothing for goods that only money buys. */
export function exchangeText(stock: number, offer: Pick<GiftOffer, 'CharmValue'> | undefined, points: number) {
  if (!stock) return '已兑完'
  if (!offer) return ''
  return points >= offer.CharmValue ? '立即兑换' : 'M力值不足'
}

/**
 * How the points shop offers some goods, if it does. There may be several offers of them, and the address of their page
 * names one by its id. The price that stands there can't be trusted.
 */
export async function offerOf(productId: string, offerId?: string) {
  const isMeant = ({ GiftType, Associated, CharmvalueGiftId }: GiftOffer) =>
    GiftType === GOODS && String(Associated) === productId && (!offerId || String(CharmvalueGiftId) === offerId)
  for (let pageIndex = 1, read = 0; ; pageIndex++) {
    const { List, TotalCount } = await askForOffers({ pageIndex, pageSize: 50 })
    const offer = List.find(isMeant)
    read += List.length
    if (offer || !List.length || read >= TotalCount) return offer
  }
}

/** Sends a command that changes which gifts the user has; the list of them, under this page, is loaded again. */
function change(url: string, data: object, list: List) {
  storage.set('isdiscounts', true)
  return callOnce(url, data, { list })
}

/** How the servers know payments by points. */
const paymentMethod = 5

export const exchangeForCoupon = ({ Associated: couponsId, CharmValue: price }: GiftOffer) =>
  change('CharmValue/AddGiftCoupons', { couponsId, price, paymentMethod }, lists.gifts)

export const exchangeForGoods = (productId: string, { ProductSpecsId, Price }: Spec) =>
  change(
    'CharmValue/AddGiftProduct',
    { productId, productSpecsId: ProductSpecsId, Price, paymentMethod },
    lists.exchanges,
  )

/** Has a goods gift sent to an address, which makes an order. */
export function sendGift(gift: GiftOrder, deliveryId: string | number) {
  const { productId, productSpecsId, Quantity: number, charmValueRecordID, giftRecordId } = gift
  const data = { deliveryId, productId, productSpecsId, number, charmValueRecordID, giftRecordId }
  return change('CharmValue/ExtractGiftProduct', data, lists.orders)
}
