/*
 * Calls the coupon and gift controllers directly, without HTTP, and checks the effects through
 * their answers and couponsOf. Each test gets a new account, so what a user holds or has taken
 * starts afresh, while the offers themselves are shared by all tests.
 */
import { beforeEach, expect, test } from 'vitest'
import { type Account, addAccount } from '../core/accounts.ts'
import { Call } from '../core/call.ts'
import { couponsOf } from './couponModel.ts'
import { coupons } from './coupons.ts'
import { useVoucher } from './giftModel.ts'
import { gifts as giftCalls } from './gifts.ts'

let people = 0
let account: Account
/**
 * Reads account when it is called, so it acts for the account that beforeEach has just made.
 */
const ask = (path: string, data: object = {}) =>
  ({ ...coupons, ...giftCalls })[path](new Call(data, data, '', account)) as any
const gifts = (): { GiftType: number; GiftRecordId: string; RARId: string }[] => ask('CharmValue/SelectGift').List

beforeEach(() => void (account = addAccount(`1370000${1000 + ++people}`)))

test('a voucher is exchanged once, for goods of its bag, and comes back when the order comes to nothing', () => {
  const { RARId } = gifts().find(gift => gift.RARId)!
  const [{ ProductId }] = ask('Product/RecommenderProductList', { RARId }).List
  // The refusal must leave the voucher unspent, or the next line would fail.
  expect(() => useVoucher(account, RARId, 'p1')).toThrow('该商品不在礼包内')
  const undo = useVoucher(account, RARId, ProductId)
  expect(() => useVoucher(account, RARId, ProductId)).toThrow('该礼品已被领取')
  undo()
  expect(() => useVoucher(account, RARId, ProductId)).not.toThrow()
})

test('a gift that was offered to a friend goes to him or to its owner, whoever is first', () => {
  const { GiftRecordId: giftRecordId } = gifts().find(gift => gift.GiftType === 1)!
  ask('Share/GivingGift', { giftRecordId })
  const takeOut = () => ask('CharmValue/ExtractGiftCoupons', { giftRecordId })
  const claim = () => ask('Share/GiftReceive', { giftRecordId, userPhone: '13700019999' })
  // Counted first because a new account already holds a welcome coupon.
  const before = couponsOf(account).length
  takeOut()
  // The owner has won, so both the friend and a second try by the owner are refused, and just one
  // coupon is added.
  expect(claim).toThrow('该礼品已被领取')
  expect(takeOut).toThrow('该礼品已被领取')
  expect(couponsOf(account)).toHaveLength(before + 1)
})

test('a coupon lasts as long as its offer and its gift have said', () => {
  const [offer] = ask('UserCoupons/SelectShopCoupons', { shopId: 's1' }).List
  ask('UserCoupons/AddUserCoupons', { shopCouponsId: offer.CouponsID })
  // giveCoupon puts new coupons in front, so index 0 is the one just taken.
  expect(couponsOf(account)[0].EndTime).toBe(offer.EndTime)
  const gift: any = gifts().find(gift => gift.GiftType === 1)
  ask('CharmValue/ExtractGiftCoupons', { giftRecordId: gift.GiftRecordId })
  expect(couponsOf(account)[0].EndTime).toBe(gift.EndTime)
})

test('after three coupons only a filled stored-value card brings more', () => {
  const take = () => ask('UserCoupons/AddUserCoupons', { shopCouponsId: offers.shift() }).AddState
  const offers = ask('UserCoupons/SelectShopCoupons', { shopId: 's1' }).List.map((offer: any) => offer.CouponsID)
  // Each call takes another offer, so the fourth is refused for the total taken and not for the
  // limit of a single offer.
  expect([take(), take(), take(), take()]).toEqual([1, 1, 1, 0])
  expect(ask('UserCoupons/VerifyUserBalance')).toBe(0)
})
