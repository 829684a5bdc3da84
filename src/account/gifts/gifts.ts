import { COUPON, Gift, GOODS, readSpec, type GiftOrder, type Spec } from '@/mall'
import { storage } from '@/platform/storage'
import { complete, listOf } from '@/shell/api/answer'
import { granted, once, type Trace } from '@/shell/api/once'
import { list } from '@/shell/api/record'
import { $request, type ApiResult } from '@/shell/api/request'
import { refusal } from '@/shell/api/tripRequest'

/** What points can be exchanged for. Amounts and prices are in yuan. */
export interface GiftOffer {
  /** `COUPON` or `GOODS`. */
  GiftType: number
  CharmvalueGiftId: string
  GiftName: string
  /** Its price in points. */
  CharmValue: number
  Price: number
  /** How many are left, `ENDLESS` without end. */
  Num: number
  /** What a coupon is worth. */
  Amount: number
  ImagePath: string
  /** The id of the coupon or of the goods. */
  Associated: string
}
const ENDLESS = -1

export const readOffer = (offer: GiftOffer) =>
  complete(offer, {
    numbers: ['GiftType', 'CharmValue', 'Price', 'Num', 'Amount'],
    texts: ['CharmvalueGiftId', 'GiftName', 'ImagePath', 'Associated'],
  })

export const askForOffers = (page: object) =>
  $request<{ List: GiftOffer[]; TotalCount: number } | null>({
    url: 'CharmValue/QueryGiftList',
    method: 'POST',
    data: page,
    showLoading: false,
  })

/** What can be done with a gift: it may be gone, or cost more points than there are. */
export function exchangeState({ Num, CharmValue }: GiftOffer, points = -1) {
  if (!Num) return 'gone'
  return (Num > 0 || Num === ENDLESS) && points >= CharmValue ? 'open' : 'closed'
}

/** The goods of a gift. Prices are in yuan. */
export interface GiftGoods {
  ProductName: string
  ProductDetails: string
  ProductImageList: { ImagePath: string }[]
  Price: number
  /** How many people have it from the points shop. */
  PurchaseVolume: number
  ProductSpecsList: Spec[]
}

/** Asks for them: a friend to whom they are given needs no login. */
export async function askForGoods(productId = '', isFriend = false): Promise<GiftGoods> {
  const url = isFriend ? 'Share/ShareProduct' : 'Product/QueryProductInfo'
  const answer = await $request<GiftGoods | null>({ url, method: 'POST', data: { productId }, showLoading: false })
  const goods = granted(answer)
  if (!goods) throw refusal('商品已下架')
  const whole = complete(goods, {
    numbers: ['Price', 'PurchaseVolume'],
    texts: ['ProductName', 'ProductDetails'],
    lists: ['ProductImageList', 'ProductSpecsList'],
  })
  return { ...whole, ProductSpecsList: whole.ProductSpecsList.map(readSpec) }
}

/** The place of the spec that is chosen at first. */
export const firstInStock = ({ ProductSpecsList }: GiftGoods) =>
  Math.max(
    0,
    ProductSpecsList.findIndex(({ StockAmount }) => StockAmount > 0),
  )

/** What the page of some goods offers beside buying them; nothing for goods that only money buys. */
export function exchangeText(stock: number, offer: Pick<GiftOffer, 'CharmValue'> | null, points = 0) {
  if (!stock) return '已兑完'
  if (!offer) return ''
  return points >= offer.CharmValue ? '立即兑换' : 'M力值不足'
}

/** Everything that a paged call lists. */
async function everyRow<Row>(ask: (page: object) => Promise<ApiResult>) {
  const rows: Row[] = []
  for (let pageIndex = 1; ; pageIndex++) {
    const data = granted(await ask({ pageIndex, pageSize: 50 }))
    const fresh = listOf<Row>(data?.List)
    rows.push(...fresh)
    if (!fresh.length || rows.length >= Number(data?.TotalCount)) return rows
  }
}

/** How the points shop offers some goods, null when it doesn't. An address could name any price. */
export async function offerOf(productId: string) {
  const offers = (await everyRow<GiftOffer>(askForOffers)).map(readOffer)
  return offers.find(({ GiftType, Associated }) => GiftType === GOODS && Associated === productId) ?? null
}

async function ownGifts() {
  const ask = (data: object) => $request({ url: 'CharmValue/SelectGift', method: 'POST', data, showLoading: false })
  return list(Gift)(await everyRow(ask))
}

/** Sends a command that changes which gifts the user has; the list of them, under this page, is read again. */
function change<Found>(url: string, data: object, intent: unknown, trace: Trace<Found>) {
  storage.set('isdiscounts', true)
  return once<Found>({ url, data, intent }, trace)
}

/** How the servers know payments by points. */
const paymentMethod = 5

/**
 * Exchanges points for a gift. Whether it has come the user's own gifts tell, which know a coupon by its `Amount` and
 * goods by their spec.
 */
const exchange = (url: string, data: object, wanted: Partial<Gift>) =>
  change<Gift>(url, { ...data, paymentMethod }, wanted, {
    added: async isNew =>
      (await ownGifts()).find(
        gift =>
          Object.entries(wanted).every(([field, value]) => gift[field as keyof Gift] === value) &&
          isNew(gift.GiftRecordId),
      ),
    name: ({ Name, ProductSpecs }) => `礼品券：${Name} ${ProductSpecs}`.trim(),
  })

export const exchangeForCoupon = ({ Associated: couponsId, CharmValue: price, Amount }: GiftOffer) =>
  exchange('CharmValue/AddGiftCoupons', { couponsId, price }, { GiftType: COUPON, Amount })

export const exchangeForGoods = (productId: string, { ProductSpecsId, Price }: Spec) =>
  exchange(
    'CharmValue/AddGiftProduct',
    { productId, productSpecsId: ProductSpecsId, Price },
    { ProductSpecsId: String(ProductSpecsId) },
  )

/** Has a goods gift sent to an address. It goes once, wherever to, and is no longer among the user's gifts then. */
export function sendGift(gift: GiftOrder, deliveryId: string) {
  const { productId, productSpecsId, Quantity: number, charmValueRecordID, giftRecordId } = gift
  return change(
    'CharmValue/ExtractGiftProduct',
    { deliveryId, productId, productSpecsId, number, charmValueRecordID, giftRecordId },
    giftRecordId,
    { changed: async () => !(await ownGifts()).some(({ GiftRecordId }) => GiftRecordId === giftRecordId) },
  )
}
