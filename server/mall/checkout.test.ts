import { beforeEach, expect, it } from 'vitest'
import { type Account, addAccount } from '../core/accounts.ts'
import { Call } from '../core/call.ts'
import { extendMembership } from '../core/wallet.ts'
import { deliveryAddresses } from './addresses.ts'
import { cart } from './cart.ts'
import { findSpec, stockOf } from './catalogue.ts'
import { checkout } from './checkout.ts'
import { couponsOf, giveCoupon } from './couponModel.ts'
import { cancelOrder, ordersOf } from './orderModel.ts'

const actions = { ...cart, ...checkout, ...deliveryAddresses }
let people = 0
let account: Account
const ask = (path: string, data: object = {}) => actions[path](new Call(data, data, '', account)) as any

const stock = (id: string) => {
  const { item, spec } = findSpec(id)
  return stockOf(item, spec)
}
/** Adds goods to the cart. Returns the fields by which the checkout names them. */
function fill(goods: Record<string, number>) {
  for (const [productSpecsId, quantity] of Object.entries(goods))
    ask('CartProduct/AddCartProduct', { productSpecsId, quantity })
  const groups: { ProductCartList: { CartId: string }[] }[] = ask('CartProduct/GetCartProductList').ProductList
    .ProductCartResult
  const cartId = groups.flatMap(group => group.ProductCartList.map(row => row.CartId))
  return { cartId, deliveryId: ask('AddressBase/GetDeliveryAddressesList')[0].DeliveryId }
}

beforeEach(() => {
  account = addAccount(`1380000${1000 + ++people}`)
  ask('AddressBase/AddDeliveryAddress', {
    receiver: '小明',
    mobilePhone: '13800138000',
    address: '幸福路1号',
    provinceCode: '440000',
    cityCode: '440300',
    areaCode: '440306',
  })
})

// p6 mouse 79.9, free delivery; p14 oranges 45, freight 8 below 99; p21 basketball 99 and p7 watch 599 in the
// platform activity; p43 bedding 369, 269 for members
it.each([
  ['two shops, the best coupon where its sum is reached', { 'p6-1': 1, 'p14-1': 1 }, false, { s1: 74.9, s2: 53 }],
  ['free delivery from a sum on', { 'p14-1': 3 }, false, { s2: 130 }],
  ['one activity discount for two shops', { 'p21-1': 1, 'p7-1': 1 }, false, { s1: 521.77, s3: 86.23 }],
  ['a member bargain for others', { 'p43-1': 1 }, false, { s6: 364 }],
  ['a member bargain for members, without coupons', { 'p43-1': 1 }, true, { s6: 269 }],
  ['the member price', { 'p6-1': 2 }, true, { s1: 138.82 }],
])('%s: what is confirmed is what is ordered', (_, goods, isMember, sums) => {
  if (isMember) extendMembership(account, 30)
  const datas = fill(goods)
  const groups: Record<string, any>[] = ask('Orders/ConfirmOrder', datas)
  const shown = Object.fromEntries(
    groups.map(group => [
      group.ShopId,
      Math.round((group.Subtotal - group.FavorableCouponsAmount - group.CommonActivityDiscountAmount) * 100) / 100,
    ]),
  )
  expect(shown).toEqual(sums)

  const coupon = groups.map(group => ({ shopId: group.ShopId, couponsId: group.FavorableCoupons }))
  const { Amount } = ask('Orders/AddOrders', { ...datas, coupon })
  expect(Amount).toBeCloseTo(Object.values(sums).reduce((sum, part) => sum + part, 0))
  for (const order of ordersOf(account)) {
    const { total, discount, activityDiscount, carbonDiscount, toPay } = order
    expect(total - discount - activityDiscount! - carbonDiscount!).toBe(toPay)
  }
})

it('takes goods, coupon and points with the orders, and gives them back', () => {
  const coupon = giveCoupon(account, { ShopId: 's1', Amount: 10, Conditions: 50 })
  const state = () => [
    stock('p6-1'),
    stock('p14-1'),
    couponsOf(account).filter(held => held.CouponsState === 1).length,
    ask('CarbonIntegral/GetCarbonIntegral').CarbonIntegral,
  ]
  const before = state()
  const datas = { ...fill({ 'p6-1': 2, 'p14-1': 1 }), coupon: [{ shopId: 's1', couponsId: coupon.CouponsId }] }
  const carbon: Record<string, any>[] = ask('CarbonIntegral/GetCarbonIntegralExchangeAmount', datas)
  expect(carbon.map(entry => entry.ExchangeAmount).sort()).toEqual([3.5, 4.5])
  const carbonIntegralList = carbon.map(entry => ({
    shopId: entry.ShopId,
    isUseCarbonIntegral: true,
    exchangeAmount: entry.ExchangeAmount,
  }))

  // the mice are out of stock, and the oranges that were taken first are put back
  const { spec } = findSpec('p6-1')
  spec.StockAmount = 1
  expect(() => ask('Orders/AddOrders', { ...datas, carbonIntegralList })).toThrow('库存不足')
  spec.StockAmount = before[0]
  // a coupon that can't be used is refused after the goods were taken
  const wrong = [...datas.coupon, { shopId: 's2', couponsId: coupon.CouponsId }]
  expect(() => ask('Orders/AddOrders', { ...datas, coupon: wrong })).toThrow('优惠券')
  expect(state()).toEqual(before)

  const { OrderId } = ask('Orders/AddOrders', { ...datas, carbonIntegralList })
  expect(OrderId).toHaveLength(2)
  expect(state()).toEqual([before[0] - 2, before[1] - 1, before[2] - 1, 0])
  expect(ask('CartProduct/GetCartProductList').ProductList.ProductCartResult).toEqual([])
  for (const order of ordersOf(account)) cancelOrder(order, '不想要了')
  expect(state()).toEqual(before)
})

it('leaves points alone that the user declines for the shop that had them', () => {
  // a tenth of the watch takes all points
  const datas = fill({ 'p14-1': 1, 'p7-1': 1 })
  const useCarbonIntegralList: Record<string, any>[] = ask('CarbonIntegral/GetCarbonIntegralExchangeAmount', datas)
  const using = useCarbonIntegralList.filter(entry => entry.IsUseCarbonIntegral)
  expect(using).toMatchObject([{ ShopId: 's1', ExchangeAmount: 8 }])
  using[0].IsUseCarbonIntegral = false
  const none = { IsCarbonIntegral: true, IsUseCarbonIntegral: false }
  expect(ask('CarbonIntegral/GetCarbonIntegralExchangeAmount', { ...datas, useCarbonIntegralList })).toMatchObject([
    none,
    none,
  ])
})

it('orders at the price that was shown, or not at all', () => {
  const datas = fill({ 'p6-1': 1 })
  ask('Orders/ConfirmOrder', datas)
  extendMembership(account, 30)
  expect(() => ask('Orders/AddOrders', datas)).toThrow('商品价格有变化')
  ask('Orders/ConfirmOrder', datas)
  expect(ask('Orders/AddOrders', datas).Amount).toBe(71.91)
})
