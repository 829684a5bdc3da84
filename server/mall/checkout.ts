import { cents, yuan } from '../../src/shell/text/money.ts'
import { type Account, perUser } from '../core/accounts.ts'
import { type Controller, paged, refuse, signedIn, type SignedInCall } from '../core/call.ts'
import { findAddress } from './addresses.ts'
import { carbonCuts, carbonPoints, moveCarbon } from './carbon.ts'
import { hasToppedUp } from './cards.ts'
import { activityDiscount, cartRows, removeFromCart, type WantedGoods } from './cart.ts'
import { findShop, findSpec, paysActivityPrice, type Shop, specText, takeStock, unitPrice } from './catalogue.ts'
import { couponFault, couponsOf, spendCoupon } from './couponModel.ts'
import { useVoucher } from './giftModel.ts'
import { addOrder, boughtBy, markPaid } from './orderModel.ts'
import { isOnSale } from './shelf.ts'

/** One shop's part of an order. Sums are in cents. */
interface Part {
  shop: Shop
  wanted: WantedGoods[]
  /** The total at the prices shown with the goods, and at those that the user pays. */
  listed: number
  goods: number
  /** The total of goods outside any activity. Only it counts for coupons. */
  plain: number
  freight: number
  activityDiscount: number
}

const shownPrice = ({ item, spec }: WantedGoods, account: Account) =>
  paysActivityPrice(item, spec, account) ? spec.ActivityPrice : spec.Price

const sumOf = <T>(list: T[], value: (entry: T) => number) => list.reduce((sum, entry) => sum + value(entry), 0)

/** The goods of a request: rows of the cart, or one spec. */
function wantedBy(call: SignedInCall): WantedGoods[] {
  const isOne = !!call.text('productSpecsId')
  const isExchange = !!call.text('RARId')
  const wanted = isOne
    ? [{ ...findSpec(call.text('productSpecsId')), quantity: call.number('number', 1) }]
    : cartRows(call.user, call.list('cartId'))
  if (!wanted.length) refuse('请选择商品')
  if (isExchange && (!isOne || wanted[0].quantity !== wanted[0].item.PurchaseNumber)) refuse('礼包每次只可兑换一份')
  for (const { item, quantity } of wanted) {
    // the cart may have goods that its shop has taken down since
    if (!isOnSale(item)) refuse(`${item.ProductName}已下架`)
    if (!Number.isInteger(quantity) || quantity < 1) refuse('商品数量有误')
    const pieces = sumOf(wanted, row => (row.item === item ? row.quantity : 0))
    if (pieces < item.PurchaseNumber) refuse(`${item.ProductName}起购数量为${item.PurchaseNumber}件`)
    if (pieces + boughtBy(call.user, item.ProductId) > item.MaxBuyCount)
      refuse(`${item.ProductName}限购${item.MaxBuyCount}件`)
  }
  return wanted
}

/** Splits the goods by shop and prices them. The platform's discount is divided in proportion to the shops' goods. */
function partsOf(wanted: WantedGoods[], account: Account, isExchange: boolean): Part[] {
  const { sums, total, discount } = activityDiscount(wanted, account)
  let countedSum = 0
  let countedDiscount = 0
  return [...new Set(wanted.map(({ item }) => item.ShopId))].map(id => {
    const shop = findShop(id)
    const own = wanted.filter(({ item }) => item.ShopId === id)
    const listed = sumOf(own, row => cents(shownPrice(row, account)) * row.quantity)
    // a voucher pays for everything
    if (isExchange) return { shop, wanted: own, listed, goods: 0, plain: 0, freight: 0, activityDiscount: 0 }
    const goods = sumOf(own, row => cents(unitPrice(row.item, row.spec, account)) * row.quantity)
    countedSum += sumOf(own, row => sums[wanted.indexOf(row)])
    // the rounded running total less the previous one, so that the parts add up to the cent
    const upToHere = total ? Math.round((discount * countedSum) / total) : 0
    const activityDiscount = upToHere - countedDiscount
    countedDiscount = upToHere
    return {
      shop,
      wanted: own,
      listed,
      goods,
      plain: sumOf(own, row =>
        paysActivityPrice(row.item, row.spec, account)
          ? 0
          : cents(unitPrice(row.item, row.spec, account)) * row.quantity,
      ),
      freight: goods < cents(shop.freeFrom) ? cents(shop.freight) : 0,
      activityDiscount,
    }
  })
}

/** The coupon for each shop: the chosen one or, before any choice, the one that saves most. */
function couponsFor(parts: Part[], call: SignedInCall) {
  const left = couponsOf(call.user).sort((one, other) => other.Amount - one.Amount)
  const chosen = call.records('coupon')
  return parts.map(({ shop, plain }) => {
    const wish = chosen.find(choice => choice.text('shopId') === shop.ShopId)?.text('couponsId')
    const at = left.findIndex(
      coupon =>
        plain > 0 &&
        (call.has('coupon') ? coupon.CouponsId === wish : true) &&
        !couponFault(coupon, shop.ShopId, yuan(plain)),
    )
    return at < 0 ? undefined : left.splice(at, 1)[0]
  })
}

const undo = (steps: (() => void)[]) => {
  while (steps.length) steps.pop()!()
}

/** Takes all goods out of stock, or none when one is short. Returns what undoes it, by shop. */
function takeGoods(parts: Part[], call: SignedInCall) {
  const steps = parts.map((): (() => void)[] => [])
  try {
    parts.forEach(({ wanted }, at) => {
      for (const { item, spec, quantity } of wanted) steps[at].push(takeStock(item, spec, quantity))
    })
    if (call.text('RARId')) steps[0].push(useVoucher(call.user, call.text('RARId'), parts[0].wanted[0].item.ProductId))
    return steps
  } catch (error) {
    steps.forEach(undo)
    throw error
  }
}

/** The total that a user was last shown for the same goods. An order at another price is refused. */
const confirmed = perUser(() => new Map<string, number>())
const goodsKey = (call: SignedInCall) =>
  [call.text('RARId'), call.text('productSpecsId'), call.text('number'), ...call.list('cartId')].join()
const sumBeforeChoices = (parts: Part[]) =>
  sumOf(parts, ({ goods, freight, activityDiscount }) => goods + freight - activityDiscount)

function confirmOrder(call: SignedInCall) {
  const account = call.user
  const parts = partsOf(wantedBy(call), account, !!call.text('RARId'))
  // refuses goods that can't be ordered
  takeGoods(parts, call).forEach(undo)
  confirmed(account).set(goodsKey(call), sumBeforeChoices(parts))
  const coupons = couponsFor(parts, call)
  return parts.map((part, at) => ({
    ShopId: part.shop.ShopId,
    ShopName: part.shop.ShopName,
    ShopPortraitImageUrl: part.shop.ShopPortraitImageUrl,
    ConfirmOrderProduct: part.wanted.map(({ item, spec, quantity }) => {
      const isActivity = paysActivityPrice(item, spec, account)
      return {
        ImagePath: item.pictures[0],
        ProductName: item.ProductName,
        ProductSpecs: specText(spec),
        Quantity: quantity,
        Price: spec.Price,
        ActivityPrice: spec.ActivityPrice,
        // without an activity that is on and for this user they are ordinary goods
        ActiveProductType: isActivity ? item.activity : 0,
        PromotionStatus: isActivity ? 1 : 0,
      }
    }),
    Freight: yuan(part.freight),
    VIPDiscountAmount: yuan(part.listed - part.goods),
    CommonActivityDiscountAmount: yuan(part.activityDiscount),
    Subtotal: yuan(part.goods + part.freight),
    FavorableCoupons: coupons[at]?.CouponsId ?? '',
    FavorableCouponsAmount: coupons[at]?.Amount ?? 0,
  }))
}

/** The price of each shop's goods before carbon points. */
const dueFor = (parts: Part[], couponAmounts: number[], isWanted: (shopId: string) => boolean) =>
  parts.map(({ shop, goods, activityDiscount }, at) => ({
    cents: goods - couponAmounts[at] - activityDiscount,
    isWanted: isWanted(shop.ShopId),
  }))

function carbonAmounts(call: SignedInCall) {
  const parts = partsOf(wantedBy(call), call.user, !!call.text('RARId'))
  const couponAmounts = couponsFor(parts, call).map(coupon => cents(coupon?.Amount))
  const choices = call.records('useCarbonIntegralList')
  const isWanted = (shopId: string) =>
    choices.find(choice => choice.text('ShopId') === shopId)?.flag('IsUseCarbonIntegral') ?? true
  const amounts = carbonCuts(call.user, dueFor(parts, couponAmounts, isWanted))
  return parts.map(({ shop }, at) => ({
    ShopId: shop.ShopId,
    ExchangeAmount: yuan(amounts[at]),
    IsCarbonIntegral: amounts[at] > 0,
    // a shop that gets none must not take them over once the user declines them for another one
    IsUseCarbonIntegral: amounts[at] > 0 && isWanted(shop.ShopId),
  }))
}

/** Creates one unpaid order for each shop, or none when any of them is refused. */
function addOrders(call: SignedInCall) {
  const account = call.user
  const address = findAddress(account, call.text('deliveryId') || refuse('请选择收货地址'))
  const voucher = call.text('RARId')
  const parts = partsOf(wantedBy(call), account, !!voucher)
  const shown = confirmed(account).get(goodsKey(call))
  if (shown !== undefined && shown !== sumBeforeChoices(parts)) refuse('商品价格有变化，请确认后再提交')

  const choice = (list: string, shopId: string) => call.records(list).find(entry => entry.text('shopId') === shopId)
  const steps = takeGoods(parts, call)
  let couponAmounts: number[]
  let carbon: number[]
  try {
    couponAmounts = parts.map(({ shop, plain }, at) => {
      const id = choice('coupon', shop.ShopId)?.text('couponsId')
      if (!id) return 0
      if (!plain) refuse('活动商品暂不支持使用优惠券')
      const { amount, giveBack } = spendCoupon(account, id, shop.ShopId, yuan(plain))
      steps[at].push(giveBack)
      return cents(amount)
    })
    const isWanted = (shopId: string) => !!choice('carbonIntegralList', shopId)?.flag('isUseCarbonIntegral')
    carbon = carbonCuts(account, dueFor(parts, couponAmounts, isWanted)).map((amount, at) => {
      const wish = choice('carbonIntegralList', parts[at].shop.ShopId)
      if (!wish?.flag('isUseCarbonIntegral')) return 0
      if (amount !== cents(wish.text('exchangeAmount'))) refuse('碳积分可抵扣金额有变化，请确认后再提交')
      return amount
    })
  } catch (error) {
    steps.forEach(undo)
    throw error
  }

  const orders = parts.map((part, at) => {
    const { shop, freight, activityDiscount } = part
    const total = part.listed + freight
    const toPay = Math.max(0, part.goods + freight - couponAmounts[at] - activityDiscount - carbon[at])
    const order = addOrder({
      account,
      total,
      freight,
      toPay,
      activityDiscount,
      isExchange: !!voucher,
      ShopId: shop.ShopId,
      ShopType: 1,
      ShopName: shop.ShopName,
      ShopPortraitImageUrl: shop.ShopPortraitImageUrl,
      lines: part.wanted.map(row => ({
        ProductId: row.item.ProductId,
        ProductSpecsId: row.spec.ProductSpecsId,
        ProductName: row.item.ProductName,
        ProductSpecs: specText(row.spec),
        ImagePath: row.item.pictures[0],
        Quantity: row.quantity,
        Price: shownPrice(row, account),
        PreSaleTime: row.spec.PreSaleTime || undefined,
      })),
      carbonDiscount: carbon[at],
      memberDiscount: voucher ? 0 : part.listed - part.goods,
      // member price and coupon together; a coupon counts at most for the remaining price
      discount: total - toPay - activityDiscount - carbon[at],
      OrderRemarks: choice('remarks', shop.ShopId)?.text('orderRemarks').slice(0, 100),
      address: { ...address },
      giveBack() {
        undo(steps[at])
        if (carbon[at]) moveCarbon(account, carbon[at], order)
      },
    })
    if (carbon[at]) moveCarbon(account, -carbon[at], order)
    if (voucher) markPaid(order, 5)
    return order
  })
  removeFromCart(account, call.list('cartId'))
  const ids = orders.map(order => order.OrdersId)
  return {
    OrderId: ids.length === 1 ? ids[0] : ids,
    Amount: yuan(sumOf(orders, order => order.toPay)),
    PaySuccess: !!voucher,
  }
}

export const checkout: Controller = {
  ...carbonPoints,
  'Orders/ConfirmOrder': signedIn(confirmOrder),
  'Orders/AddOrders': signedIn(addOrders),
  'CarbonIntegral/GetCarbonIntegralExchangeAmount': signedIn(carbonAmounts),
  'UserCoupons/GetCanUserCoupons': signedIn(call => {
    const shopIds = [...call.list('shopId'), 'Admin']
    // for a nearby shop the expired coupons are listed too
    const isListed = ({ CouponsState, ShopType }: { CouponsState: number; ShopType: number }) =>
      CouponsState === 1 || (CouponsState === 2 && ShopType === 2)
    return paged(
      couponsOf(call.user).filter(coupon => isListed(coupon) && shopIds.includes(coupon.ShopId)),
      call,
    )
  }),
  'RechargeableCard/IfPayRechargeableCard': signedIn(call => ({
    IfPay: hasToppedUp(call.user),
  })),
}
