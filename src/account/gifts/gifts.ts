import { COUPON, type Gift } from '@/mall'
import { complete, listOf } from '@/shell/api/answer'
import { granted, once } from '@/shell/api/once'
import { $request, type ApiResult } from '@/shell/api/request'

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

const askForGifts = (page: object) =>
  $request({ url: 'CharmValue/SelectGift', method: 'POST', data: page, showLoading: false })

/** Exchanges points for a gift. Whether it has come the user's own gifts tell. */
const exchange = (url: string, data: object, isWanted: (gift: Gift) => boolean) =>
  once(
    { url, data, showLoading: false },
    {
      added: async isNew =>
        (await everyRow<Gift>(askForGifts)).filter(isWanted).some(({ GiftRecordId }) => isNew(GiftRecordId)),
    },
  )

/** How the servers know payments by points. */
const paymentMethod = 5

export const exchangeForCoupon = ({ Associated: couponsId, CharmValue: price }: GiftOffer) =>
  exchange(
    'CharmValue/AddGiftCoupons',
    { couponsId, price, paymentMethod },
    ({ GiftType }) => Number(GiftType) === COUPON,
  )
