import { cents } from '@/shell/text/money'
import { numFixed } from '@/shell/text/text'

/** What a household pays for, by its `waterCoalType`; `ids` names the help on account numbers. */
export const kinds: Record<
  number,
  { title: string; payOrderTypeEnum: number; ids: number; icon: string; color: string }
> = {
  3: { title: '电费', payOrderTypeEnum: 8, ids: 8, icon: 'flash-fill', color: '#f08a1c' },
  2: { title: '水费', payOrderTypeEnum: 7, ids: 7, icon: 'drop-fill', color: '#2f7bea' },
  1: { title: '燃气费', payOrderTypeEnum: 9, ids: 6, icon: 'fire-fill', color: '#f0483a' },
}

export interface Company {
  CompanyItemId: string
  CompanyName: string
}

export interface PayInfo {
  /** In yuan; 0 is no limit. */
  MaxPayAmount: number
  MinPayAmount: number
  /** Does the household owe something? */
  IsBills: boolean
}

/** What was typed as an amount, cut to whole cents; undefined when it is none. */
export const cutAmount = (typed: string) => (/^(\d+\.?\d*|\.\d+)$/.test(typed) ? Number(numFixed(typed, 2)) : undefined)

/** Why an amount can't be paid for an account, or ''. */
export function amountFault(amount: number, { MaxPayAmount, MinPayAmount, IsBills }: PayInfo) {
  const [paid, most, least] = [amount, MaxPayAmount, MinPayAmount].map(cents)
  if (most && paid > most) return `账户最多缴纳${MaxPayAmount}元`
  if (least && paid < least) return `${IsBills ? '您的账户欠费，' : '账户'}最少缴纳${MinPayAmount}元`
  return ''
}
