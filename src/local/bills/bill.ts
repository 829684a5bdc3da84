import type { Component } from 'vue'
import DropFill from '~icons/mingcute/drop-fill'
import FireFill from '~icons/mingcute/fire-fill'
import FlashFill from '~icons/mingcute/flash-fill'
import type { PaymentKind } from '@/mall'
import { flag, id, list, number, type Read, record, text } from '@/shell/api/record'
import { cents } from '@/shell/text/money'
import { cutDecimals } from '@/shell/text/text'

/** Something that a household pays for. Others know it by numbers of their own. */
interface BillKind {
  title: string
  icon: Component
  color: string
  /** In the address of its page, and where its bills are asked for and paid. */
  waterCoalType: number
  /** Among the records. */
  orderType: number
  payment: keyof typeof PaymentKind
  /** The text on how to find one's account number, among the agreements. */
  help: number
}
export const electricity: BillKind = {
  title: '电费',
  icon: FlashFill,
  color: '#f08a1c',
  waterCoalType: 3,
  orderType: 4,
  payment: 'ELECTRICITY',
  help: 8,
}
export const water: BillKind = {
  title: '水费',
  icon: DropFill,
  color: '#2f7bea',
  waterCoalType: 2,
  orderType: 3,
  payment: 'WATER',
  help: 7,
}
export const gas: BillKind = {
  title: '燃气费',
  icon: FireFill,
  color: '#f0483a',
  waterCoalType: 1,
  orderType: 5,
  payment: 'GAS',
  help: 6,
}

/** The kind that an address names by its `waterCoalType`. */
export const kindOf = (ids?: string) => [water, gas].find(kind => kind.waterCoalType === Number(ids)) ?? electricity

/** The companies that supply a city with one kind. */
export const Supply = record({
  WaterCoalType: number,
  Enable: flag,
  CompanyItems: list(record({ CompanyItemId: id, CompanyName: text })),
})
export type Supply = Read<typeof Supply>

export const PayInfo = record({
  /** In yuan; 0 is no limit. */
  MaxPayAmount: number,
  MinPayAmount: number,
  /** Does the household owe something? */
  IsBills: flag,
})
export type PayInfo = Read<typeof PayInfo>

/** What was typed as an amount, cut to whole cents; undefined when it is none. */
export const cutAmount = (typed: string) =>
  /^(\d+\.?\d*|\.\d+)$/.test(typed) ? Number(cutDecimals(typed, 2)) : undefined

/** Why an amount can't be paid for an account, or ''. */
export function amountFault(amount: number, { MaxPayAmount, MinPayAmount, IsBills }: PayInfo) {
  const [paid, most, least] = [amount, MaxPayAmount, MinPayAmount].map(cents)
  if (most && paid > most) return `账户最多缴纳${MaxPayAmount}元`
  if (least && paid < least) return `${IsBills ? '您的账户欠费，' : '账户'}最少缴纳${MinPayAmount}元`
  return ''
}
