import type { Page } from '@/shell/page/page'
import { billFor, currentBill, type Id, type Purchase } from './bill'

/**
 * Hands what was sold to the payment page: every feature that sells something goes this way. `replace` puts the
 * payment page in place of the one that sold it.
 */
export function toPayment(
  { isOnTop, navigateTo, redirectTo }: Page,
  purchase: Purchase,
  { orderId, replace = false }: { orderId?: Id | Id[]; replace?: boolean } = {},
) {
  if (isOnTop()) currentBill.value = billFor(purchase, orderId)
  return (replace ? redirectTo : navigateTo)('shopPage/order/payment')
}
