import { expect, test, vi } from 'vitest'
import { afterTaking, couponCondition, couponWorth, type OfferedCoupon, takenPercent, whyNotUsable } from './coupon'

const coupon = { CouponsId: 'c', CouponsName: '午市券', AmountType: 1, Amount: 20, Conditions: 123, FixedTime: 0 }
const end = '2027-03-01 12:00:00'
const at = (time: string) => Date.parse(`2027-03-01T${time}+08:00`)
// the user is abroad
vi.stubEnv('TZ', 'America/New_York')

test.each([
  ['the sum is reached', 123, 123, '11:00:00', ''],
  // 8.2 times 15, as the phone counts it
  ['the sum is reached but for the last digit', 123, 8.2 * 15, '11:00:00', ''],
  ['the sum is a cent short', 123, 122.99, '11:00:00', '未到达满减'],
  ['any sum will do', 0, 0.01, '12:00:00.900', ''],
  ['its second is over', 0, 50, '12:00:01', '已过期'],
  ['nothing is right', 123, 50, '13:00:00', '已过期 未达到满减'],
])('a coupon when %s', (_, Conditions, price, now, reason) => {
  expect(whyNotUsable({ ...coupon, EndTime: end, Conditions }, price, at(now))).toBe(reason)
})

test.each([
  [{ Amount: 20, Conditions: 100 }, '20元 满100元可减'],
  [{ AmountType: 2, Amount: 8.5, Conditions: 0 }, '8.5折 无门槛'],
  [{ Amount: 3, Conditions: 0.5 }, '3元 '],
])('a coupon of %o reads "%s"', (given, text) => {
  const whole = { ...coupon, ...given }
  expect(`${couponWorth(whole)} ${couponCondition(whole)}`).toBe(text)
})

const offered: OfferedCoupon = {
  ...coupon,
  CouponsID: 'c',
  ShopPortraitImageUrl: '',
  CouponsType: 1,
  ReceiveState: true,
  TotalNumber: 100,
  Circulation: 43,
  ShopId: 'n1',
  Remaining: '0.57',
  UserLimit: 2,
  CouponsNumber: 0,
}
test.each([
  [{}, 57],
  [{ Remaining: '0.999' }, 99],
  [{ Remaining: '1' }, 100],
  [{ Remaining: '' }, undefined],
  [{ TotalNumber: -1, Remaining: '0' }, undefined],
])('of an issue with %o so many percent are taken: %s', (given, percent) => {
  expect(takenPercent({ ...offered, ...given })).toBe(percent)
})

test('taking a coupon counts until the limit is reached', () => {
  const one = afterTaking(offered)
  expect([takenPercent(one), one.ReceiveState]).toEqual([58, true])
  expect(afterTaking(one).ReceiveState).toBe(false)
  expect(takenPercent(afterTaking({ ...offered, TotalNumber: -1 }))).toBeUndefined()
})
