import { perUser, secret, type Account } from '../core/accounts.ts'
import { paged, refuse, signedIn, type Controller } from '../core/call.ts'
import { now } from '../core/clock.ts'
import { balanceOf, stamp } from '../core/wallet.ts'
import { findSpec, goods, shops, specText } from './catalogue.ts'
import { couponsOf, giveCoupon } from './couponBook.ts'
import { nearbyShop, nearbyShops } from './nearby.ts'

const DAY = 86400000

/** A gift that a user holds until it is taken out, given to a friend or exchanged. Amounts are in yuan. */
interface Gift {
  GiftRecordId: string
  /** 1 a coupon, 2 goods, 3 a voucher for one of the goods of a gift bag. */
  kind: 1 | 2 | 3
  Name: string
  /** What the coupon takes off, or what the voucher is worth. */
  Amount: number
  /** The sum from which the coupon counts, 0 for any. */
  Conditions: number
  /** The goods of a goods gift. */
  ProductSpecsId: string
  /** Its place and price in the points shop. */
  CharmvalueGiftId: string
  CharmValue: number
  end: number
  isUsed: boolean
  /** When its owner last offered it to a friend, 0 for never. */
  offered: number
}

const newGift = (given: Partial<Gift> & Pick<Gift, 'kind' | 'Name'>, days = 30): Gift => ({
  GiftRecordId: secret(),
  Amount: 0,
  Conditions: 0,
  ProductSpecsId: '',
  CharmvalueGiftId: '',
  CharmValue: 0,
  end: now() + days * DAY,
  isUsed: false,
  offered: 0,
  ...given,
})

const cookies = goods.find(item => item.ProductName.startsWith('手工曲奇饼干'))!
/** Everybody starts with one gift of each kind. */
const gifts = perUser((): Gift[] => [
  newGift({ kind: 1, Name: '20元通用券', Amount: 20, Conditions: 99 }),
  newGift({ kind: 2, Name: '手工曲奇饼干', ProductSpecsId: cookies.specs[0].ProductSpecsId, CharmValue: 400 }),
  newGift({ kind: 3, Name: '店员礼包兑换券', Amount: 300 }, 90),
])

/** A friend has a day to claim a gift; until then it is in nobody's hands. */
const isOffered = (gift: Gift) => gift.offered > now() - DAY

/** A gift that can still be used; refuses one that is gone. */
function findGift(account: Account, id: string, kind: Gift['kind']) {
  const gift = gifts(account).find(gift => gift.GiftRecordId === id && gift.kind === kind)
  if (!gift || gift.isUsed) refuse('该礼品已被领取')
  if (isOffered(gift)) refuse('该礼品已赠送给好友')
  if (gift.end < now()) refuse('该礼品已过期')
  return gift
}

/** Goods that a voucher can be exchanged for: those that cost no more than it is worth in any of their specs. */
function voucherGoods(account: Account, RARId: string) {
  const voucher = gifts(account).find(gift => gift.kind === 3 && gift.GiftRecordId === RARId)
  if (!voucher) return []
  return goods.filter(item => !item.activity && item.specs.every(spec => spec.Price <= voucher.Amount))
}

/** Exchanges a gift-bag voucher for one of its goods. The answer makes it usable again. */
export function useVoucher(account: Account, RARId: string, productId: string) {
  const voucher = findGift(account, RARId, 3)
  if (!voucherGoods(account, RARId).some(item => item.ProductId === productId)) refuse('该商品不在礼包内')
  voucher.isUsed = true
  return () => void (voucher.isUsed = false)
}

/** A coupon that a shop, or the mall for all of them, lets users take. Amounts are in yuan. */
interface Offer {
  CouponsID: string
  ShopId: string
  CouponsName: string
  Amount: number
  /** 1 yuan off, 2 a rate. */
  AmountType: 1 | 2
  Conditions: number
  UserLimit: number
  /** How many there are and how many of them are left; -1 without end. */
  TotalNumber: number
  Circulation: number
  end: number
}
const offer = (
  ShopId: string,
  CouponsName: string,
  Amount: number,
  Conditions: number,
  more: Partial<Offer> = {},
): Offer => ({
  CouponsID: `${ShopId}-${Amount}`,
  ShopId,
  CouponsName,
  Amount,
  Conditions,
  UserLimit: 1,
  AmountType: 1,
  TotalNumber: -1,
  Circulation: -1,
  end: Date.now() + 60 * DAY,
  ...more,
})

/** Every shop nearby gives money off, most also a rate at noon, and some have given all away. */
const nearbyOffers = nearbyShops.flatMap(({ ShopId, Consumption }, index) => {
  const Conditions = Math.ceil(Consumption / 10) * 10 + 10
  const left = (TotalNumber: number, Circulation: number) => ({ TotalNumber, Circulation })
  const spent = (index * 37) % 90
  return [
    offer(ShopId, '全场通用券', Math.ceil(Conditions / 5), Conditions, left(500, 500 - spent * 5)),
    ...(index % 3 < 2 ? [offer(ShopId, '工作日午市券', 8.5, 0, { AmountType: 2, ...left(100, 100 - spent) })] : []),
    ...(index % 4 === 0 ? [offer(ShopId, '开业庆典券', 30, 60, left(50, 0))] : []),
  ]
})

const offers = [
  ...nearbyOffers,
  ...shops.flatMap(({ ShopId, ShopName }) => [
    offer(ShopId, `${ShopName}满减券`, 10, 99, { UserLimit: 2 }),
    offer(ShopId, `${ShopName}大额券`, 50, 399),
    offer(ShopId, `${ShopName}无门槛券`, 3, 0),
  ]),
  offer('Admin', '平台通用券', 5, 59),
  offer('Admin', '新店尝鲜通用券', 8, 88, { UserLimit: 2, TotalNumber: 1000, Circulation: 430 }),
]

const shopOf = (id: string) => shops.find(({ ShopId }) => ShopId === id) ?? nearbyShop(id)

/** Coupons to take, as the user sees them. */
export function offersFor(account: Account | undefined, isWanted: (offer: Offer) => boolean) {
  return offers.filter(isWanted).map(({ end, ...offer }) => {
    const CouponsNumber = account ? (taken(account).get(offer.CouponsID) ?? 0) : 0
    const { TotalNumber, Circulation } = offer
    return {
      ...offer,
      CouponsNumber,
      CouponsType: offer.Conditions ? 1 : 2,
      ShopPortraitImageUrl: shopOf(offer.ShopId)?.ShopPortraitImageUrl ?? '',
      Remaining: TotalNumber < 0 ? '' : (TotalNumber - Circulation) / TotalNumber,
      ReceiveState: CouponsNumber < offer.UserLimit,
      EndTime: stamp(end),
    }
  })
}

/** How many of each offer a user has taken. */
const taken = perUser(() => new Map<string, number>())

/** After some coupons only users with money on their stored-value card may take more. */
const FREE_COUPONS = 3
const LEAST_BALANCE = 100
const mayTakeMore = (account: Account) =>
  balanceOf(account) >= LEAST_BALANCE * 100 ||
  [...taken(account).values()].reduce((sum, count) => sum + count, 0) < FREE_COUPONS

const userCoupons: Controller = {
  'UserCoupons/GetUserCoupons': signedIn(call => paged(couponsOf(call.user), call)),
  'UserCoupons/SelectShopCoupons': signedIn(call => {
    const shop = call.text('shopId')
    const word = call.text('search').toLowerCase()
    const isFrom = (id: string) => {
      if (!shop) return id !== 'Admin'
      return id === 'Admin' || id === shop
    }
    const isNamed = ({ CouponsName, ShopId }: Offer) =>
      `${CouponsName} ${shopOf(ShopId)?.ShopName}`.toLowerCase().includes(word)
    return paged(
      offersFor(call.user, offer => isFrom(offer.ShopId) && isNamed(offer)),
      call,
    )
  }),
  'UserCoupons/VerifyUserBalance': signedIn(call => {
    call.message = String(LEAST_BALANCE)
    return mayTakeMore(call.user) ? 1 : 0
  }),
  'UserCoupons/AddUserCoupons': signedIn(call => {
    const { user } = call
    const offer = offers.find(({ CouponsID }) => CouponsID === call.text('shopCouponsId')) ?? refuse('优惠券不存在')
    const count = taken(user).get(offer.CouponsID) ?? 0
    if (count >= offer.UserLimit) return { AddState: 0, Msg: '您已领取过该优惠券' }
    if (!offer.Circulation) return { AddState: 0, Msg: '来晚了，优惠券已领完' }
    if (!mayTakeMore(user)) return { AddState: 0, Msg: `充值卡金额低于${LEAST_BALANCE}元，不能继续领取` }
    taken(user).set(offer.CouponsID, count + 1)
    if (offer.Circulation > 0) offer.Circulation--
    const { CouponsName, ShopId, Amount, AmountType, Conditions } = offer
    const ShopType = nearbyShop(ShopId) ? 2 : 1
    giveCoupon(user, { CouponsName, ShopId, ShopType, Amount, AmountType, Conditions })
    return { AddState: 1, Msg: '领取成功' }
  }),
}

function giftRow(gift: Gift) {
  const { kind, GiftRecordId, Conditions, ProductSpecsId, end, isUsed, offered, ...rest } = gift
  const found = ProductSpecsId ? findSpec(ProductSpecsId) : undefined
  return {
    ...rest,
    GiftType: kind,
    RecommenderGift: kind === 3 ? 1 : 0,
    RecommenderGiftStatus: isUsed ? 2 : 1,
    RARId: kind === 3 ? GiftRecordId : '',
    Conditions: Conditions.toFixed(2),
    EndTime: stamp(end),
    ImagePath: found?.item.pictures[0] ?? '',
    ProductId: found?.item.ProductId ?? '',
    ProductSpecsId,
    ProductSpecs: found ? specText(found.spec) : '',
    CharmValueRecordID: GiftRecordId,
    GiftRecordId,
  }
}

const giftActions: Controller = {
  'CharmValue/SelectGift': signedIn(call => {
    const held = gifts(call.user).filter(gift => !isOffered(gift) && (!gift.isUsed || gift.kind === 3))
    return paged(held.map(giftRow), call)
  }),
  'CharmValue/ExtractGiftCoupons': signedIn(call => {
    const gift = findGift(call.user, call.text('giftRecordId'), 1)
    gift.isUsed = true
    giveCoupon(call.user, { CouponsName: gift.Name, Amount: gift.Amount, Conditions: gift.Conditions })
  }),
  'Share/GivingGift': signedIn(call => {
    const gift = gifts(call.user).find(gift => gift.GiftRecordId === call.text('giftRecordId'))
    if (!gift || gift.isUsed || gift.kind === 3) refuse('该礼品不能赠送')
    gift.offered = now()
  }),
  'Product/RecommenderProductList': signedIn(call =>
    paged(
      voucherGoods(call.user, call.text('RARId')).map(({ ProductId, ProductName, pictures, specs }) => ({
        ProductId,
        ProductName,
        ImagePath: pictures[0],
        Price: specs[0].Price,
      })),
      call,
    ),
  ),
}

export const coupons: Controller = { ...userCoupons, ...giftActions }
