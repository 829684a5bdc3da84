import { expect, it } from 'vitest'
import type { Coupon } from '../coupons/coupons'
import { ConfirmedShop, couponsFor, openOrder, subtotalOf, whyNoCoupons, whyNotCoupon } from './checkout'

const goods = (given = {}) => ({ Quantity: 1, Price: 50, ActivityPrice: 30.1, ...given })
const shop = (ConfirmOrderProduct: object[], Subtotal: number, given = {}) =>
  openOrder(ConfirmedShop({ ShopId: 's1', ConfirmOrderProduct, Subtotal, ...given })!, [])
const coupon = (given: Partial<Coupon> = {}): Coupon => ({
  CouponsId: 'k',
  CouponsName: '',
  ShopId: 's1',
  CouponsType: 1,
  Conditions: 50,
  Amount: 8,
  AmountType: 1,
  CouponsState: 1,
  EndTime: '',
  ...given,
})

it.each([
  ['everything that is taken off', { FavorableCouponsAmount: 8, CommonActivityDiscountAmount: 0.3 }, true, 170],
  ['an activity that is off', { FavorableCouponsAmount: 8, CommonActivityDiscountAmount: 0.3 }, false, 200],
  ['more than there is to pay', { FavorableCouponsAmount: 8, CommonActivityDiscountAmount: 3 }, true, 0],
])('counts %s', (_, given, isRuleOn, left) => {
  expect(subtotalOf(shop([goods()], 10, given), isRuleOn)).toBe(left)
})

it('takes carbon points off only where they are used', () => {
  const order = { ...shop([goods()], 10), ExchangeAmount: 1, IsUseCarbonIntegral: false }
  expect([subtotalOf(order, true), subtotalOf({ ...order, IsUseCarbonIntegral: true }, true)]).toEqual([1000, 900])
})

const sale = goods({ ActiveProductType: 4, PromotionStatus: 1, Quantity: 3 })
it.each([
  ['no coupons at all', shop([goods()], 50), [], '暂无可用优惠券'],
  [
    'activity goods alone, freight aside',
    shop([sale], 98.3, { Freight: 8 }),
    [coupon({ ShopId: 's2' })],
    '活动商品暂不支持使用优惠券',
  ],
  ['coupons of another shop', shop([goods()], 50), [coupon({ ShopId: 's2' })], '暂无可用优惠券'],
  ['its own', shop([goods(), sale], 140.3), [coupon()], ''],
  ['a flash sale that is over', shop([goods({ ActiveProductType: 1 })], 50), [coupon({ ShopId: 'Admin' })], ''],
])('offers a shop with %s', (_, order, coupons, answer) => {
  expect(whyNoCoupons(order, [order], coupons)).toBe(answer)
})

it.each([
  ['exactly reached', {}, true],
  ['not reached', { Conditions: 50.01 }, false],
  ['of a shop coupon without threshold', { Conditions: 60, CouponsType: 2 }, false],
  ['of a platform coupon', { Conditions: 60, ShopId: 'Admin' }, false],
  ['of a platform coupon without threshold', { Conditions: 60, ShopId: 'Admin', CouponsType: 2 }, true],
])('tests a threshold %s', (_, given, fits) => {
  expect(whyNotCoupon(coupon(given), shop([goods(), sale], 148.3, { Freight: 8 })) === '').toBe(fits)
})

it('keeps a coupon from the other shops while one has it', () => {
  const shared = coupon({ ShopId: 'Admin' })
  const one = shop([goods()], 50, { FavorableCoupons: 'k' })
  const other = shop([goods()], 50, { ShopId: 's2' })
  expect([one, other].map(order => couponsFor(order, [one, other], [shared]).length)).toEqual([1, 0])
})
