import { cents } from '@/shell/text/money'
import type { Rider } from '@/shell/store/riderSession'

const SIX_DAYS = 518_400_000
/** Sign-ins last a week. */
export const isOld = (loginTime: number | null, now: number) => !loginTime || now - loginTime > SIX_DAYS

/** Whether the rider can't pay any more for what he has rented. */
export const isShort = ({ wallet, deposit, discount }: Rider, payment: number | string | null | undefined) =>
  cents(wallet) + cents(deposit) + cents(discount) < cents(payment)
