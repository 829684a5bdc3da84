import type { Id } from '@/shell/api/record'
import type { Page } from '@/shell/page/page'
import { billFor, currentBill, type Purchase } from './bill'

/** Opens the payment page for what was sold, on top of the page that sold it or, with `replace`, in its place. */
export function toPayment(
  { isOnTop, navigateTo, redirectTo }: Page,
  purchase: Purchase,
  { orderId, replace = false }: { orderId?: Id | Id[]; replace?: boolean } = {},
) {
  if (isOnTop()) currentBill.value = billFor(purchase, orderId)
  return (replace ? redirectTo : navigateTo)('shopPage/order/payment')
}
