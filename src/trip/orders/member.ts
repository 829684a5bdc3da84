/** A rider's level by the balance of his member card, in yuan. */
export function memberLevel(member?: number) {
  if (member === undefined || member < 0) return ''
  if (member <= 1) return '青铜会员'
  if (member <= 500) return '白银会员'
  return member <= 1000 ? '黄金会员' : '铂金会员'
}
