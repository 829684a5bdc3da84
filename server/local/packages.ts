import { cents, yuan } from '../../src/shell/text/money.ts'
import type { Account } from '../core/accounts.ts'
import { type Call, type Controller, type Handler, paged, refuse, signedIn, type SignedInCall } from '../core/call.ts'
import { isMember } from '../core/wallet.ts'
import { takeStock, unitPrice } from '../mall/catalogue.ts'
import { couponFault, couponsOf, cutBy, spendCoupon } from '../mall/couponModel.ts'
import { offersFor } from '../mall/coupons.ts'
import { shopGoods, shopRecord } from '../mall/goods.ts'
import { favouriteGoods, favouriteShops } from '../mall/marks.ts'
import { findMeal, meals } from '../mall/meals.ts'
import { distance, type NearbyShop, nearbyShop } from '../mall/nearby.ts'
import { addOrder } from '../mall/orderModel.ts'
import { CODE_DAYS } from '../mall/orders.ts'
import { isOwnShop } from '../merchant/shops.ts'

/** Shops of the mall and those nearby are asked for by the same names. */
const byShop =
  (nearby: (shop: NearbyShop, call: Call) => unknown, mall: Handler): Handler =>
  call => {
    const shop = nearbyShop(call.text('shopId'))
    return shop ? nearby(shop, call) : mall(call)
  }

const shopDetail = byShop((found, call) => {
  const { pictures, ...shop } = found
  const { user } = call
  const latitude = call.number('shopLatitude')
  return {
    ...shop,
    PictureList: pictures.map(PictureUrl => ({ PictureUrl })),
    Distance: latitude ? distance(call.number('shopLongitude'), latitude, found) : 0,
    ShopCouponsList: offersFor(user, offer => offer.ShopId === shop.ShopId && offer.Circulation !== 0),
    Collection: !!user && favouriteShops(user).has(shop.ShopId),
  }
}, shopRecord)

const shopMeals = byShop(({ ShopId }, call) => {
  const name = call.text('productName').toLowerCase()
  const rows = meals
    .filter(meal => meal.ShopId === ShopId && meal.ProductName.toLowerCase().includes(name))
    .map(({ ProductId, ProductName, label, pictures, specs: [{ MemberPrice, Price, StockAmount }] }) => ({
      ProductId,
      ProductName,
      ProductLabel: label,
      ProductDescribe: label,
      ImagePath: pictures[0],
      MemberPrice,
      Price,
      StockAmount,
    }))
  return paged(rows, call)
}, shopGoods)

function mealDetail(call: Call) {
  const { ProductId, ShopId, ProductName, label, items, rule, pictures, specs } = findMeal(call.text('productId'))
  const [{ ProductSpecsId, MemberPrice, Price, StockAmount }] = specs
  const { ShopName, ShopReviews } = nearbyShop(ShopId)!
  return {
    ProductId,
    ShopId,
    ProductSpecsId,
    ShopName,
    ProductName,
    MemberPrice,
    Price,
    StockAmount,
    ImagePath: pictures[0],
    ProductLabel: label,
    Score: ShopReviews,
    ProductDetailsList: items,
    ValidPeriod: `${CODE_DAYS}天`,
    ProductDescribe: rule,
    IsCollection: !!call.user && favouriteGoods(call.user).has(ProductId),
    IsMerchant: isOwnShop(call.user, ShopId),
  }
}

const MOST = 999

/** What a set meal costs a user, in cents. */
function priced(call: SignedInCall) {
  const { user } = call
  const meal = findMeal(call.text('productId'))
  const [spec] = meal.specs
  const quantity = call.number('quantity', 1)
  if (!Number.isInteger(quantity) || quantity < 1 || quantity > MOST) refuse('购买数量有误')
  if (!spec.StockAmount) refuse('该套餐已售罄')
  if (spec.StockAmount < quantity) refuse(`该套餐仅剩${spec.StockAmount}份`)
  const total = cents(spec.Price) * quantity
  const sum = cents(unitPrice(meal, spec, user)) * quantity
  return { user, meal, spec, quantity, total, sum }
}

/** The coupon that saves most. */
function bestCoupon(account: Account, shopId: string, sum: number) {
  const usable = couponsOf(account).filter(coupon => !couponFault(coupon, shopId, yuan(sum)))
  return usable.sort((one, other) => cutBy(other, sum) - cutBy(one, sum))[0]
}

function confirmMeal(call: SignedInCall) {
  const { user, meal, spec, total, sum } = priced(call)
  const { ProductId, ShopId, ProductName, pictures } = meal
  // without a choice the best coupon is applied
  const isOpen = !call.has('couponsId')
  const best = bestCoupon(user, ShopId, sum)
  const id = isOpen ? best?.CouponsId : call.text('couponsId')
  const coupon = couponsOf(user).find(({ CouponsId }) => CouponsId === id)
  const fault = id && couponFault(coupon, ShopId, yuan(sum))
  if (fault) refuse(fault)
  return {
    ProductId,
    ShopId,
    ProductName,
    ProductSpecsId: spec.ProductSpecsId,
    ImagePath: pictures[0],
    ShopName: nearbyShop(ShopId)!.ShopName,
    Price: spec.Price,
    MemberPrice: spec.MemberPrice,
    VIPDiscountAmount: isMember(user) ? yuan(total - sum) : 0,
    Subtotal: yuan(Math.max(0, sum - (coupon ? cutBy(coupon, sum) : 0))),
    UserPhone: user.UserPhone,
    FavorableCoupons: best?.CouponsId ?? '',
    FavorableCouponsAmount: best ? (best.AmountType === 2 ? `${best.Amount}折` : `￥${best.Amount}`) : '',
  }
}

function addMealOrder(call: SignedInCall) {
  const { user, meal, spec, quantity, total, sum } = priced(call)
  const { ProductId, ShopId, ProductName, pictures } = meal
  const { ShopName, ShopPortraitImageUrl } = nearbyShop(ShopId)!
  const couponsId = call.text('couponsId')
  const coupon = couponsId ? spendCoupon(user, couponsId, ShopId, yuan(sum)) : undefined
  const putBack = takeStock(meal, spec, quantity)
  const toPay = Math.max(0, sum - cents(coupon?.amount))
  const { OrdersId } = addOrder({
    account: user,
    ShopId,
    ShopType: 2,
    ShopName,
    ShopPortraitImageUrl,
    total,
    toPay,
    freight: 0,
    discount: total - toPay,
    memberDiscount: total - sum,
    lines: [
      {
        ProductId,
        ProductName,
        ProductSpecsId: spec.ProductSpecsId,
        ProductSpecs: '',
        ImagePath: pictures[0],
        Quantity: quantity,
        Price: spec.Price,
      },
    ],
    OrderRemarks: call.text('orderRemarks').slice(0, 50),
    phone: call.text('userPhone').slice(0, 11),
    giveBack() {
      putBack()
      coupon?.giveBack()
    },
  })
  return { OrderId: OrdersId }
}

/** One shop with its set meals, and their orders. */
export const packages: Controller = {
  'SelectShop/QueryShopList': signedIn(shopDetail),
  'Share/ShareShop': shopDetail,
  'Product/QueryShopProductList': signedIn(shopMeals),
  'Share/QueryShopProductList': shopMeals,
  'Product/QuerySetMealProductInfo': signedIn(mealDetail),
  'Share/ShareMealProduct': mealDetail,
  'Orders/SetMealConfirmOrder': signedIn(confirmMeal),
  'Orders/AddSetMealOrders': signedIn(addMealOrder),
}
