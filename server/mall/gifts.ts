/*
 * Runs the points shop and what follows from it. A gift is exchanged for points or paid for with
 * money; both ways end in takeCoupon or takeGoods, which lower the stock and add the gift to the
 * user's list, and in note, which records the purchase. Later the gift is taken out as a coupon,
 * sent as an order or given to a friend, with giftModel.ts keeping its state. Coupon counts are
 * shared by all users, while purchases are kept per user. Handlers check before they spend points,
 * since nothing here pays points back.
 */
import { isMobile } from '../../src/shell/text/checks.ts'
import { cents } from '../../src/shell/text/money.ts'
import { type Account, accountByPhone, addAccount, perUser } from '../core/accounts.ts'
import { type Controller, paged, refuse, signedIn } from '../core/call.ts'
import { now, stamp } from '../core/clock.ts'
import { createPayment } from '../core/payments.ts'
import { spendPoints } from '../core/points.ts'
import { findAddress } from './addresses.ts'
import { findGoods, findSpec, type Goods, goods, type Spec, specText, stockOf, takeStock } from './catalogue.ts'
import { giveCoupon } from './couponModel.ts'
import { addGift, claimGift, findGift, type Gift, giftsOf, offerGift, voucherGoods } from './giftModel.ts'
import { addOrder, markPaid } from './orderModel.ts'

/** `PaymentMethod` of an order for a gift, and `Currency` of what points have bought. */
const POINTS = 5

/** What can be had for points. Amounts and prices are in yuan. */
interface CouponOffer {
  CharmvalueGiftId: string
  GiftName: string
  CharmValue: number
  /** The coupon, and the least sum for which it counts. */
  couponId: string
  Amount: number
  Conditions: number
  /**
   * What the coupon costs when it is paid for with money; CharmValue is its price in points.
   */
  Price: number
  /** How many are left, -1 without end. */
  Num: number
}
/**
 * Has no count or money price of its own: offerRow reads both from the catalogue item, so they
 * follow its stock and specs.
 */
interface GoodsOffer {
  CharmvalueGiftId: string
  GiftName: string
  CharmValue: number
  item: Goods
}

/**
 * For example, (20, 99, 800, 15, 60) takes 20 yuan off a sum of at least 99, costs 800 points or
 * 15 yuan, and there are 60 of it. Both ids are built from Amount alone, so two offers with the
 * same Amount would share them and findCoupon would return the first.
 */
const couponOffer = (Amount: number, Conditions: number, CharmValue: number, Price: number, Num = -1): CouponOffer => ({
  CharmvalueGiftId: `gift-coupon-${Amount}`,
  GiftName: Conditions ? `${Amount}元通用券 满${Conditions}可用` : `${Amount}元无门槛通用券`,
  couponId: `gift-${Amount}`,
  CharmValue,
  Amount,
  Conditions,
  Price,
  Num,
})
/**
 * Takes the first catalogue item whose name contains the text. A name without a match throws while
 * the module loads, so renaming a product in the catalogue can stop the start.
 */
const goodsOffer = (name: string, CharmValue: number): GoodsOffer => {
  const item = goods.find(({ ProductName }) => ProductName.includes(name))!
  return { CharmvalueGiftId: `gift-${item.ProductId}`, GiftName: item.ProductName, CharmValue, item }
}

/**
 * The list is shown in this order. takeCoupon lowers Num in these very objects, so the counts last
 * as long as the process.
 */
const offers: (CouponOffer | GoodsOffer)[] = [
  couponOffer(5, 0, 300, 4.5),
  goodsOffer('手工曲奇饼干', 400),
  couponOffer(20, 99, 800, 15, 60),
  goodsOffer('速干运动袜', 450),
  goodsOffer('儿童益智拼图', 560),
  couponOffer(50, 299, 1500, 38, 0),
  goodsOffer('玻璃密封罐', 280),
  goodsOffer('护手霜礼盒', 760),
  goodsOffer('85%黑巧克力', 480),
  goodsOffer('毛绒泰迪熊', 1300),
  goodsOffer('香薰蜡烛', 900),
  couponOffer(10, 59, 500, 8, 12),
  goodsOffer('复古灯泡台灯', 2400),
  goodsOffer('户外登山徒步鞋', 4800),
]
/**
 * The key couponId tells the two kinds apart, so a GoodsOffer must not get a field of that name.
 */
const isCoupon = (offer: CouponOffer | GoodsOffer): offer is CouponOffer => 'couponId' in offer

/**
 * Gives both kinds the same fields. For goods, Num adds up the stock of all specs, so 3 of one and
 * 4 of another show as 7, while Price is that of the first spec.
 */
const offerRow = (offer: CouponOffer | GoodsOffer) => {
  const { CharmvalueGiftId, GiftName, CharmValue } = offer
  if (isCoupon(offer)) {
    const { couponId: Associated, Amount, Price, Num } = offer
    return { CharmvalueGiftId, GiftName, CharmValue, GiftType: 1, Associated, Amount, Price, Num, ImagePath: '' }
  }
  const { ProductId: Associated, pictures, specs } = offer.item
  const Num = specs.reduce((sum, spec) => sum + spec.StockAmount, 0)
  const row = { CharmvalueGiftId, GiftName, CharmValue, GiftType: 2, Associated, Num }
  return { ...row, Price: specs[0].Price, Amount: 0, ImagePath: pictures[0] }
}

const findCoupon = (id: string) =>
  offers.filter(isCoupon).find(({ couponId }) => couponId === id) ?? refuse('该礼品已下架')
/**
 * Returns undefined for a product without an offer and leaves the answer to the caller: the
 * exchange refuses it, takeGoods goes on without offer data.
 */
const findGoodsOffer = (productId: string) =>
  offers.flatMap(offer => (isCoupon(offer) ? [] : offer)).find(({ item }) => item.ProductId === productId)

/** A gift that a user has exchanged or bought, for the list of them. */
interface Purchase {
  /**
   * The same object as in the user's gift list, not a copy.
   */
  gift: Gift
  created: number
  Currency: number
  /** Points, or yuan. */
  CharmValue: number
}
/**
 * Separate from the gift list, so a record stays after its gift has been used or given away.
 */
const purchases = perUser(() => [] as Purchase[])
const note = (account: Account, gift: Gift, Currency: number, CharmValue: number) =>
  void purchases(account).unshift({ gift, created: now(), Currency, CharmValue })

/**
 * Checks the count itself, because for a paid coupon it runs in settle, after the handler's own
 * check. A Num of -1 passes and is never lowered; 1 becomes 0, and the next call is refused.
 */
function takeCoupon(account: Account, offer: CouponOffer) {
  if (!offer.Num) refuse('该礼品已兑完')
  if (offer.Num > 0) offer.Num--
  const { GiftName: Name, Amount, Conditions, CharmvalueGiftId, CharmValue } = offer
  return addGift(account, { kind: 1, Name, Amount, Conditions, CharmvalueGiftId, CharmValue })
}

function takeGoods(account: Account, item: Goods, spec: Spec) {
  // Comes before addGift, so that no gift is added if taking the stock throws.
  takeStock(item, spec, 1)
  // An order for money may name a product without an offer; its gift then has no offer id and a
  // CharmValue of 0.
  const { CharmvalueGiftId = '', CharmValue = 0 } = findGoodsOffer(item.ProductId) ?? {}
  const { ProductSpecsId } = spec
  return addGift(account, { kind: 2, Name: item.ProductName, ProductSpecsId, CharmvalueGiftId, CharmValue })
}

function giftRow(gift: Gift) {
  const { kind, GiftRecordId, Name, Amount, Conditions, ProductSpecsId, CharmvalueGiftId, CharmValue, end } = gift
  // Only a goods gift names a spec. For the others the picture and product fields of the row stay
  // empty.
  const found = ProductSpecsId ? findSpec(ProductSpecsId) : undefined
  return {
    GiftType: kind,
    Name,
    Amount,
    CharmvalueGiftId,
    CharmValue,
    RecommenderGift: kind === 3 ? 1 : 0,
    RecommenderGiftStatus: gift.isUsed ? 2 : 1,
    RARId: kind === 3 ? GiftRecordId : '',
    Conditions: Conditions.toFixed(2),
    EndTime: stamp(end),
    ImagePath: found?.item.pictures[0] ?? '',
    ProductId: found?.item.ProductId ?? '',
    ProductSpecsId,
    ProductSpecs: found ? specText(found.spec) : '',
    // exchange and gift are two records with ids of their own
    CharmValueRecordID: `exchange-${GiftRecordId}`,
    GiftRecordId,
  }
}

/** A goods gift becomes an order of the platform, which costs nothing more. */
export function sendGift(account: Account, gift: Gift, deliveryId: string) {
  // Checks neither kind nor isUsed, so the caller has to pass a goods gift that findGift has
  // accepted. It takes no stock either: for an exchanged or bought gift, takeGoods has done that.
  const { item, spec } = findSpec(gift.ProductSpecsId)
  // Stands in the order both as total and as discount, which is why toPay is 0 although the line
  // shows the normal price.
  const price = cents(spec.Price)
  const order = addOrder({
    account,
    ShopId: 'Admin',
    ShopType: 0,
    ShopName: '',
    ShopPortraitImageUrl: '',
    lines: [
      {
        ProductId: item.ProductId,
        ProductSpecsId: spec.ProductSpecsId,
        ProductName: item.ProductName,
        ProductSpecs: specText(spec),
        ImagePath: item.pictures[0],
        Quantity: 1,
        Price: spec.Price,
      },
    ],
    total: price,
    freight: 0,
    toPay: 0,
    discount: price,
    address: { ...findAddress(account, deliveryId) },
    // Works on the gift itself, so findGift accepts it again, provided that it hasn't expired
    // meanwhile.
    giveBack: () => void (gift.isUsed = false),
  })
  // Set only once the order exists: if the address lookup or addOrder throws, the gift can still
  // be used.
  gift.isUsed = true
  markPaid(order, POINTS)
}

export const gifts: Controller = {
  'CharmValue/QueryGiftList': call => paged(offers.map(offerRow), call),
  'CharmValue/SelectGift': signedIn(call => paged(giftsOf(call.user).map(giftRow), call)),
  'CharmValue/SelectGiftRecord': signedIn(call => {
    // Shows what was really paid. A 5 yuan coupon bought for money has the CharmValue 4.5 here,
    // not the 300 points of its offer.
    const row = ({ gift, created, Currency, CharmValue }: Purchase) => {
      const { GiftType, Name: GiftName, Amount, ImagePath, ProductSpecs } = giftRow(gift)
      return { GiftType, GiftName, Amount, ImagePath, ProductSpecs, Currency, CharmValue, CreationTime: stamp(created) }
    }
    return paged(purchases(call.user).map(row), call)
  }),

  // the price comes from the catalogue, not from the request
  'CharmValue/AddGiftCoupons': signedIn(call => {
    const offer = findCoupon(call.text('couponsId'))
    // The price sent is only compared: a user whose page shows an old price is refused and not
    // charged another one.
    if (call.number('price') !== offer.CharmValue) refuse('兑换所需M力值有变化，请刷新后重试')
    // takeCoupon would refuse too, but only after the points were spent.
    if (!offer.Num) refuse('该礼品已兑完')
    spendPoints(call.user, offer.CharmValue)
    note(call.user, takeCoupon(call.user, offer), POINTS, offer.CharmValue)
  }),
  'CharmValue/AddGiftProduct': signedIn(call => {
    const { item, spec } = findSpec(call.text('productSpecsId'))
    const offer = findGoodsOffer(item.ProductId) ?? refuse('该商品不支持兑换')
    // Looks at the stock of the chosen spec, while the list shows the sum of all specs. It has to
    // come before the points are spent.
    if (stockOf(item, spec) < 1) refuse('库存不足')
    spendPoints(call.user, offer.CharmValue)
    note(call.user, takeGoods(call.user, item, spec), POINTS, offer.CharmValue)
  }),

  'Orders/AddGiftCouponsOrders': signedIn(call => {
    const offer = findCoupon(call.text('associated'))
    if (!offer.Num) refuse('该礼品已兑完')
    // Opening the payment takes no coupon; that happens in settle, together with the purchase
    // record.
    return createPayment(call, {
      amount: cents(offer.Price),
      title: '购买礼品券',
      settle(OrderID) {
        note(call.user, takeCoupon(call.user, offer), call.number('payType'), offer.Price)
        return { OrderID }
      },
    })
  }),
  'Orders/AddGiftProductOrders': signedIn(call => {
    const { item, spec } = findSpec(call.text('productSpecsId'))
    // Compares the objects themselves, so the product named in the request must be the one that
    // the spec belongs to.
    if (findGoods(call.text('productId')) !== item) refuse('商品规格不存在')
    if (stockOf(item, spec) < 1) refuse('库存不足')
    return createPayment(call, {
      amount: cents(spec.Price),
      title: '购买礼品',
      settle(OrderID) {
        note(call.user, takeGoods(call.user, item, spec), call.number('payType'), spec.Price)
        return { OrderID }
      },
    })
  }),

  'CharmValue/ExtractGiftCoupons': signedIn(call => {
    const gift = findGift(call.user, call.text('giftRecordId'), 1)
    // From here on findGift refuses this gift, so it yields one coupon. The coupon keeps the
    // gift's end, and taking it out late gains no time.
    gift.isUsed = true
    const { Name: CouponsName, Amount, Conditions, end } = gift
    giveCoupon(call.user, { CouponsName, Amount, Conditions, end })
  }),
  'CharmValue/ExtractGiftProduct': signedIn(call => {
    const gift = findGift(call.user, call.text('giftRecordId'), 2)
    // The spec is optional in the request, but one that is sent has to match the gift.
    if (call.has('productSpecsId') && call.text('productSpecsId') !== gift.ProductSpecsId) refuse('礼品信息有误')
    sendGift(call.user, gift, call.text('deliveryId') || refuse('请选择收货地址'))
  }),

  'Share/GivingGift': signedIn(call => offerGift(call.user, call.text('giftRecordId'))),
  // a friend claims it without a login
  'Share/GiftReceive'(call) {
    const phone = call.text('userPhone')
    // Must come before the next line, which opens an account for a number that has none.
    if (!isMobile(phone)) refuse('请输入正确的手机号')
    claimGift(call.text('giftRecordId'), accountByPhone(phone) ?? addAccount(phone))
  },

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
