import { cents, yuan } from '@/shell/text/money'
import type { Rider } from '@/shell/store/riderSession'

/** What a rider can have paid out, and what he can spend, in cents. As long as a deposit is held nothing is paid out. */
export function figuresOf(
  { wallet, voucher, member }: Partial<Rider>,
  paydeposit: number | string | null | undefined,
): { withdrawable: number; spendable: number } {
  const given = cents(member) + cents(voucher)
  return cents(paydeposit)
    ? { withdrawable: 0, spendable: given + cents(wallet) }
    : { withdrawable: cents(wallet), spendable: given }
}

/** The withdrawable amount as pages show it and hand it over. */
export const withdrawableText = (amount = 0) => (amount ? yuan(amount).toFixed(2) : '0')

/**
 * Why an amount can't be asked for. `typed` is a text, or the number that "all of it" has come to. The server has the
 * last word: it pays out whole yuan above 10.
 */
export function amountFault(typed: string | number, most: number) {
  if (!typed) return '请输入金额'
  if (!(Number(typed) > 0)) return '请输入大于10的整数'
  return Number(typed) > most ? '您已超出可提现金额！' : ''
}
