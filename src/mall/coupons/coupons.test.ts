import { expect, test } from 'vitest'
import {
  afterTaking,
  type Gift,
  giftPath,
  giftThreshold,
  ownThreshold,
  type ShopCoupon,
  shopOfCoupon,
  type UserCoupon,
} from './coupons'

const coupon = (given: Partial<UserCoupon>) =>
  ({ Amount: 10, Conditions: 99, CouponsType: 1, ShopId: 's1', ShopType: 1, ...given }) as UserCoupon

test.each([
  [{}, '满99减10'],
  [{ Conditions: 0 }, '无门槛'],
  [{ CouponsType: 2 }, '无门槛'],
])('the threshold of a coupon with %o reads %s', (given, text) => {
  expect(ownThreshold(coupon(given))).toBe(text)
})

test.each([
  [{ ShopId: 'Admin', ShopType: 2 }, 'navPage/livePage/goodsList'],
  [{}, 'communityPage/mine/minedata/storegoods/storegoods'],
  [{ ShopType: 2 }, 'navPage/localityPage/shopDetails'],
  [{ ShopType: 3 }, undefined],
])('a coupon with %o is spent at %s', (given, path) => {
  expect(shopOfCoupon(coupon(given))?.path).toBe(path)
})

test('a shop coupon can be taken up to its limit', () => {
  const once = afterTaking({ ReceiveState: true, CouponsNumber: 0, UserLimit: 2 } as ShopCoupon)
  expect(once).toMatchObject({ CouponsNumber: 1, ReceiveState: true })
  expect(afterTaking(once)).toMatchObject({ CouponsNumber: 2, ReceiveState: false })
})

test.each([
  ['0.00', '无门槛'],
  ['50.00', '满50.00元可用'],
])('a gift with conditions of %s reads %s', (conditions, text) => {
  expect(giftThreshold(conditions)).toBe(text)
})

test('the link of a gift tells a friend what it is', () => {
  const gift = { GiftRecordId: 'g+1', Amount: 20, Conditions: '99.00', EndTime: '2026-03-01 12:00:00' } as Gift
  const read = (given: Partial<Gift>) =>
    Object.fromEntries(new URL(giftPath({ ...gift, ...given }, '13900000000'), 'http://x').searchParams)
  const common = { fromShare: '1', phoneShare: 'MTM5MDAwMDAwMDA=', giftRecordId: 'g+1' }
  expect(read({ GiftType: 1 })).toEqual({
    ...common,
    type: '1',
    conditions: '99.00',
    price: '20',
    time: '2026-03-01 12:00:00',
  })
  expect(read({ GiftType: 2, ProductId: 'p1', ProductSpecsId: 'p1-2' })).toEqual({
    ...common,
    type: '2',
    productId: 'p1',
    productSpecsId: 'p1-2',
  })
})
