import type { Page } from '@/shell/page/page'
import { useAppStore, type PayType } from '@/shell/store/appStore'

interface HandOver extends PayType {
  payOrderTypeEnum: number
  payprice: number
}

/**
 * Hands an order to the payment page: every feature that sells something goes this way. `replace` puts the
 * payment page in place of the one that sold it.
 */
export function toPayment(
  { isOnTop, navigateTo, redirectTo }: Page,
  payType: HandOver,
  { orderId, replace = false }: { orderId?: string | string[]; replace?: boolean } = {},
) {
  if (isOnTop()) {
    const store = useAppStore()
    if (orderId !== undefined) store.setOrderId(orderId)
    store.setPaytype(payType)
  }
  return (replace ? redirectTo : navigateTo)('shopPage/order/payment')
}
