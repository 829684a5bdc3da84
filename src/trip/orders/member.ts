import { cents } from '@/shell/text/money'

/** A rider's level by the balance of his member card, in yuan. */
export function memberLevel(member: number | string | undefined) {
  const amount = cents(member)
  if (amount < 0) return ''
  if (amount <= 100) return '青铜会员'
  if (amount <= 50000) return '白银会员'
  return amount <= 100000 ? '黄金会员' : '铂金会员'
}
