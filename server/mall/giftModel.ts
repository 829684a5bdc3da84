import { type Account, perUser, secret } from '../core/accounts.ts'
import { refuse } from '../core/call.ts'
import { now } from '../core/clock.ts'
import { goods } from './catalogue.ts'

const DAY = 86400000

/** A gift that somebody holds until it is taken out, given to a friend or exchanged. Amounts are in yuan. */
export interface Gift {
  GiftRecordId: string
  /** 1 a coupon, 2 goods, 3 a voucher for one of the goods of a gift bag. */
  kind: 1 | 2 | 3
  Name: string
  /** What the coupon takes off, or what the voucher is worth. */
  Amount: number
  /** The least sum for which the coupon counts, 0 for any. */
  Conditions: number
  /** The goods of a goods gift. */
  ProductSpecsId: string
  /** Its place and price in the points shop. */
  CharmvalueGiftId: string
  CharmValue: number
  end: number
  isUsed: boolean
  /** When its owner last offered it to a friend, 0 for never. */
  offered: number
  /** Who has claimed it since. */
  receiver?: Account
}

type Given = Partial<Gift> & Pick<Gift, 'kind' | 'Name'>
const newGift = (given: Given, days = 90): Gift => ({
  GiftRecordId: secret(),
  Amount: 0,
  Conditions: 0,
  ProductSpecsId: '',
  CharmvalueGiftId: '',
  CharmValue: 0,
  end: now() + days * DAY,
  isUsed: false,
  offered: 0,
  ...given,
})

const cookies = goods.find(item => item.ProductName.startsWith('手工曲奇饼干'))!
/** Every account starts with one gift of each kind. */
const gifts = perUser((): Gift[] => [
  newGift({ kind: 1, Name: '20元通用券', Amount: 20, Conditions: 99 }),
  newGift({ kind: 2, Name: '手工曲奇饼干', ProductSpecsId: cookies.specs[0].ProductSpecsId, CharmValue: 400 }),
  newGift({ kind: 3, Name: '店员礼包兑换券', Amount: 300 }),
])

export function addGift(account: Account, given: Given, days?: number) {
  const gift = newGift(given, days)
  gifts(account).unshift(gift)
  return gift
}

/** The gifts that a user sees, the newest first. Used vouchers stay in the list. */
export const giftsOf = (account: Account) =>
  gifts(account).filter(gift => !gift.receiver && (!gift.isUsed || gift.kind === 3))

/** A gift that can still be used; refuses one that is gone. */
export function findGift(account: Account, id: string, kind?: Gift['kind']) {
  const gift = gifts(account).find(gift => gift.GiftRecordId === id && (!kind || gift.kind === kind))
  if (!gift || gift.isUsed || gift.receiver) refuse('该礼品已被领取')
  if (gift.end < now()) refuse('该礼品已过期')
  return gift
}

const offers = new Map<string, Gift>()

/** Lets anybody with its link claim a gift. It stays its owner's until then, and can be offered again. */
export function offerGift(account: Account, id: string) {
  const gift = gifts(account).find(gift => gift.GiftRecordId === id)
  if (!gift || gift.isUsed || gift.receiver || gift.kind === 3) refuse('该礼品不能赠送')
  gift.offered = now()
  offers.set(id, gift)
}

/** Gives a gift to the friend who claims it within a day. He may repeat the call. */
export function claimGift(id: string, receiver: Account) {
  const gift = offers.get(id) ?? refuse('该礼品不存在或已失效')
  if (gift.receiver === receiver) return
  if (gift.receiver || gift.isUsed) refuse('该礼品已被领取')
  if (gift.offered < now() - DAY) refuse('该礼品已超过领取时间')
  if (gift.end < now()) refuse('该礼品已过期')
  if (gifts(receiver).includes(gift)) refuse('不能领取自己赠送的礼品')
  gift.receiver = receiver
  gifts(receiver).unshift({ ...gift, GiftRecordId: secret(), receiver: undefined, offered: 0 })
}

/** Goods that a voucher can be exchanged for: those that cost no more than it is worth in any of their specs. */
export function voucherGoods(account: Account, RARId: string) {
  const voucher = gifts(account).find(gift => gift.kind === 3 && gift.GiftRecordId === RARId)
  if (!voucher) return []
  return goods.filter(item => !item.activity && item.specs.every(spec => spec.Price <= voucher.Amount))
}

/** Exchanges a gift-bag voucher for one of its goods. Returns a function that undoes it. */
export function useVoucher(account: Account, RARId: string, productId: string) {
  const voucher = findGift(account, RARId, 3)
  if (!voucherGoods(account, RARId).some(item => item.ProductId === productId)) refuse('该商品不在礼包内')
  voucher.isUsed = true
  return () => void (voucher.isUsed = false)
}
