import { cents, yuan } from '@/shell/text/money'
import type { Rider } from '@/shell/store/riderSession'

// What a rider's money comes to, in cents. A deposit that is held back has left his wallet already.

type Sum = number | string | null | undefined

/** What he can pay with. */
export const spendable = ({ wallet, voucher, member }: Partial<Rider>) => cents(wallet) + cents(voucher) + cents(member)

/** What his wallet shows. As long as a deposit is held nothing is paid out, and all of it is for spending. */
export function walletFigures(rider: Partial<Rider>, paydeposit: Sum) {
  const withdrawable = cents(paydeposit) ? 0 : cents(rider.wallet)
  return { withdrawable, spendable: spendable(rider) - withdrawable }
}

/** Whether what he has rented costs more by now than he has paid in for it, with the deposit. */
export const isShort = ({ wallet, deposit, discount }: Partial<Rider>, payment: Sum) =>
  cents(wallet) + cents(deposit) + cents(discount) < cents(payment)

/** The withdrawable amount as pages show it and hand it over. */
export const withdrawableText = (amount = 0) => (amount ? yuan(amount).toFixed(2) : '0')

/**
 * Why an amount can't be withdrawn. `typed` is a text, or the number that "all of it" has come to. The server has the
 * last word: it pays out whole yuan above 10.
 */
export function amountFault(typed: string | number, most: number) {
  if (!typed) return '请输入金额'
  if (!(Number(typed) > 0)) return '请输入大于10的整数'
  return Number(typed) > most ? '您已超出可提现金额！' : ''
}
