/*
 * Calls the handlers of the gift and address controllers directly, without a server, and checks
 * prices, stock, claiming and sending. Each test gets a fresh account, so points and held gifts
 * start anew. The offers and their counts live in the module and are shared by the tests, so a
 * test reads what is left and doesn't assume a starting number.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type Account, accountByPhone, addAccount } from '../core/accounts.ts'
import { Call } from '../core/call.ts'
import { addPoints, PointKind, pointsOf } from '../core/points.ts'
import { deliveryAddresses } from './addresses.ts'
import { gifts } from './gifts.ts'
import { ordersOf } from './orderModel.ts'

/**
 * Counts up so that each test gets a phone number of its own: the first is 13700011001, the second
 * 13700011002.
 */
let people = 0
let account: Account
/**
 * Without a user the call is made as by somebody who isn't signed in, as a friend claiming a gift
 * does.
 */
const callsOf =
  (user?: Account) =>
  (path: string, data: object = {}) =>
    ({ ...gifts, ...deliveryAddresses })[path](new Call(data, data, '', user)) as any
const ask = (path: string, data?: object) => callsOf(account)(path, data)
/**
 * The default is evaluated at each call, so it picks the account that beforeEach has just made.
 */
const held = (by = account) => callsOf(by)('CharmValue/SelectGift').List as { Name: string; GiftRecordId: string }[]
const offer = (id: string) =>
  ask('CharmValue/QueryGiftList', { pageSize: 50 }).List.find((row: any) => row.Associated === id)

beforeEach(() => void (account = addAccount(`1370001${1000 + ++people}`)))
// One test moves the clock 25 hours ahead; this keeps the fake time out of the tests after it.
afterEach(() => vi.useRealTimers())

test.each([
  ['a coupon', 'CharmValue/AddGiftCoupons', { couponsId: 'gift-10', price: 500 }, 'gift-10', 500],
  ['goods', 'CharmValue/AddGiftProduct', { productSpecsId: 'p52-1', Price: 0.01 }, 'p52', 400],
])('%s cost what the catalogue says, and one piece goes for it', (_, path, data, id, price) => {
  const before = { left: offer(id).Num, held: held().length }
  expect(() => ask(path, data)).toThrow('M力值不足')
  expect(offer(id).Num).toBe(before.left)
  // Enough for one exchange with 30 points over: for the coupon 530 - 500 = 30, so the second try
  // fails for want of points.
  addPoints(account, price + 30, PointKind.SIGNING_IN)
  ask(path, data)
  expect(() => ask(path, data)).toThrow('M力值不足')
  expect([pointsOf(account), offer(id).Num, held().length]).toEqual([30, before.left - 1, before.held + 1])
})

test('nobody exchanges a coupon that is gone, or at another price than he was told', () => {
  addPoints(account, 10000, PointKind.SIGNING_IN)
  const exchange = (couponsId: string, price: number) => () => ask('CharmValue/AddGiftCoupons', { couponsId, price })
  expect(exchange('gift-50', 1500)).toThrow('该礼品已兑完')
  expect(exchange('gift-20', 1)).toThrow('有变化')
  // Starts from the current count, because an earlier test may have taken a piece. Even 12 pieces
  // cost 6000 of the 10000 points, so the refusal below comes from the empty stock.
  for (let left = offer('gift-10').Num; left; left--) exchange('gift-10', 500)()
  expect(exchange('gift-10', 500)).toThrow('该礼品已兑完')
  expect(offer('gift-10').Num).toBe(0)
})

test('a gift goes to the first who claims it within a day, who needs no account before', () => {
  const [{ GiftRecordId: giftRecordId, Name }] = held()
  const claim = (userPhone: string) => () => callsOf()('Share/GiftReceive', { userPhone, giftRecordId })
  const [friend, other] = ['13700029001', '13700029002']
  expect(claim(friend)).toThrow('该礼品不存在或已失效')
  ask('Share/GivingGift', { giftRecordId })
  expect(claim(account.UserPhone)).toThrow('不能领取自己赠送的礼品')
  vi.useFakeTimers({ now: Date.now() + 25 * 3600000 })
  expect(claim(friend)).toThrow('该礼品已超过领取时间')
  ask('Share/GivingGift', { giftRecordId })
  // his phone may ask twice, and brings one
  claim(friend)()
  claim(friend)()
  expect(claim(other)).toThrow('该礼品已被领取')
  // Two, because the friend's new account starts with a gift of the same name; a second claim that
  // counted would make it three.
  expect(held(accountByPhone(friend)).filter(gift => gift.Name === Name)).toHaveLength(2)
  expect(held().some(gift => gift.GiftRecordId === giftRecordId)).toBe(false)
})

test('a goods gift is sent once, and only to an address', () => {
  const { GiftRecordId: giftRecordId } = held().find(({ Name }) => Name === '手工曲奇饼干')!
  const send = (deliveryId: string) => () => ask('CharmValue/ExtractGiftProduct', { giftRecordId, deliveryId })
  const place = { provinceCode: '440000', cityCode: '440300', areaCode: '440306', address: '幸福路8号' }
  ask('AddressBase/AddDeliveryAddress', { receiver: '李雷', mobilePhone: '13800138000', ...place })
  const [{ DeliveryId }] = ask('AddressBase/GetDeliveryAddressesList')
  // The refusal must leave the gift unused, or the next line could not send it.
  expect(send('')).toThrow('请选择收货地址')
  send(DeliveryId)()
  expect(send(DeliveryId)).toThrow('该礼品已被领取')
  expect(ordersOf(account)).toHaveLength(1)
})
