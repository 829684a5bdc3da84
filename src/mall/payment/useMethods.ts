import { computed, ref, shallowRef } from 'vue'
import { actsAsPhone } from '@/platform/runtime'
import { quietCall } from '@/shell/api/call'
import { id, list, number, type Read, record, text } from '@/shell/api/record'
import { usePage } from '@/shell/page/page'
import type { Bill } from './bill'
import { isByApp, type PayType } from './methods'

/** A way to pay, as the server offers it. */
const PayMethod = record({
  PayType: number,
  PayMethodId: id,
  PayPlatform: number,
  PayName: text,
  PayIco: text,
})
export type PayMethod = Read<typeof PayMethod>

export type KnownMethod = PayMethod & { PayType: PayType }

/** Whether the app can collect by this method. The server may offer others. */
export const isKnown = (method: PayMethod): method is KnownMethod => method.PayType in isByApp

/** The ways to pay a bill, and the chosen one: the first until the user chooses. */
export function useMethods(bill: Bill) {
  const methods = shallowRef<PayMethod[]>()
  const chosen = ref(0)
  const method = computed(() => methods.value?.[chosen.value])

  async function load() {
    if (!bill.kind) return
    const payOrderType = bill.kind === 'movie' ? undefined : bill.kind
    const offered = await quietCall('pay/GetPayMethod', { payOrderType })
      .then(list(PayMethod))
      .finally(() => (methods.value ??= []))
    const before = method.value?.PayMethodId
    methods.value = offered.filter(
      method => actsAsPhone || !isKnown(method) || !isByApp[method.PayType](method.PayPlatform),
    )
    const place = methods.value.findIndex(({ PayMethodId }) => PayMethodId === before)
    chosen.value = Math.max(0, place)
  }
  usePage().onShow(load)
  return { methods, chosen, method, load }
}
