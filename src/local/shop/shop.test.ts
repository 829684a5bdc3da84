import { expect, test } from 'vitest'
import { handedOver, sumForCoupons } from './confirm'
import { type ShopDetails, topPictures } from './shop'

test.each([
  [0, ['own'], false],
  [3, ['1', '2', '3'], false],
  [4, ['1', '2', '3', '4'], true],
  [6, ['1', '2', '3', '4'], true],
])('a shop with %i pictures shows %j first', (count, pictures, hasMore) => {
  const PictureList = Array.from({ length: count }, (_, at) => ({ PictureUrl: String(at + 1) }))
  const shop = { PictureList, ShopPortraitImageUrl: 'own' } as ShopDetails
  expect(topPictures(shop)).toEqual({ pictures, hasMore })
})

const meal = { ProductId: 'k1', ShopName: 'A&B=#?', Price: 25, MemberPrice: 8.2, VIPDiscountAmount: 16.8 }

test('coupons count from what this user pays', () => {
  const member = handedOver(JSON.stringify(meal))!
  expect([member.ShopName, sumForCoupons(member, 5)]).toEqual(['A&B=#?', 41])
  expect(sumForCoupons({ ...member, VIPDiscountAmount: 0 }, 2)).toBe(50)
})

test.each([undefined, '', '{"ProductId":', 'null', '[]', '{}'])('nothing is ordered by the address "%s"', text => {
  expect(handedOver(text)).toBeUndefined()
})
