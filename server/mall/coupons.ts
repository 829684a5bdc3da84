/*
 * Holds the coupons on offer and lets signed-in users browse and take them. offersFor joins each
 * offer with the number the user has taken, and AddUserCoupons checks the limits, counts the
 * coupon and passes the offer's terms to giveCoupon, which creates the user's own copy. The number
 * left belongs to the offer and is shared by all users; it lives in memory and starts again with
 * the process.
 */
import { type Account, perUser } from '../core/accounts.ts'
import { type Controller, paged, refuse, signedIn } from '../core/call.ts'
import { stamp } from '../core/clock.ts'
import { balanceOf } from '../core/wallet.ts'
import { shops } from './catalogue.ts'
import { couponsOf, giveCoupon } from './couponModel.ts'
import { nearbyShop, nearbyShops } from './nearby.ts'

const DAY = 86400000

/** A coupon that a shop, or the mall for all of them, lets users take. Amounts are in yuan. */
interface Offer {
  /**
   * Names the offer, not the coupon in a user's hands, which gets a CouponsId of its own.
   */
  CouponsID: string
  ShopId: string
  CouponsName: string
  Amount: number
  /** 1 yuan off, 2 a rate. */
  AmountType: 1 | 2
  /**
   * The least sum in yuan; 0 means none and makes CouponsType 2.
   */
  Conditions: number
  /**
   * How often one user may take this offer.
   */
  UserLimit: number
  /** How many there are and how many of them are left; -1 without end. */
  TotalNumber: number
  Circulation: number
  end: number
}
/**
 * The id is made of shop and amount, so the offers of one shop need different amounts: with equal
 * ones, a search by id finds only the first, and both share one count in taken.
 */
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

/** Every shop nearby has a coupon in yuan, most also a rate, and some are sold out. */
const nearbyOffers = nearbyShops.flatMap(({ ShopId, Consumption }, index) => {
  // Rounds up to a full ten and adds ten: a Consumption of 68 gives 80, and the first coupon below
  // then takes off 16.
  const Conditions = Math.ceil(Consumption / 10) * 10 + 10
  const left = (TotalNumber: number, Circulation: number) => ({ TotalNumber, Circulation })
  // Stays between 0 and 89, so the first two kinds start with some left: index 1 gives 37, leaving
  // 315 of 500 and 63 of 100.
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
  // The rest pattern copies the offer, so callers can't change the shared one, and end goes out
  // only as the text EndTime.
  return offers.filter(isWanted).map(({ end, ...offer }) => {
    const CouponsNumber = account ? (taken(account).get(offer.CouponsID) ?? 0) : 0
    // With 1000 in all and 430 left, Remaining becomes 0.57, the share already taken.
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
/**
 * The balance is compared in cents, so 100 yuan is 10000. Below that, repeated takes of one offer
 * count towards the three as well.
 */
const mayTakeMore = (account: Account) =>
  balanceOf(account) >= LEAST_BALANCE * 100 ||
  [...taken(account).values()].reduce((sum, count) => sum + count, 0) < FREE_COUPONS

export const coupons: Controller = {
  'UserCoupons/GetUserCoupons': signedIn(call => paged(couponsOf(call.user), call)),
  'UserCoupons/SelectShopCoupons': signedIn(call => {
    const shop = call.text('shopId')
    const word = call.text('search').toLowerCase()
    // Without a shop, the offers of all shops are listed but not those of the mall; with one, its
    // own and the mall's.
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
    // Nothing is changed until every check has passed. Checks and counting run without an await,
    // so two requests can't both take the last coupon.
    const count = taken(user).get(offer.CouponsID) ?? 0
    if (count >= offer.UserLimit) return { AddState: 0, Msg: '您已领取过该优惠券' }
    if (!offer.Circulation) return { AddState: 0, Msg: '来晚了，优惠券已领完' }
    if (!mayTakeMore(user)) return { AddState: 0, Msg: `充值卡金额低于${LEAST_BALANCE}元，不能继续领取` }
    taken(user).set(offer.CouponsID, count + 1)
    // An offer without end stays at -1; only 0 counts as sold out.
    if (offer.Circulation > 0) offer.Circulation--
    const { CouponsName, ShopId, Amount, AmountType, Conditions, end } = offer
    const ShopType = nearbyShop(ShopId) ? 2 : 1
    // Passing end replaces the 30 days that newCoupon would give.
    giveCoupon(user, { CouponsName, ShopId, ShopType, Amount, AmountType, Conditions, end })
    return { AddState: 1, Msg: '领取成功' }
  }),
}
