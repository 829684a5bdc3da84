import { computed, ref, shallowRef } from 'vue'
import { actsAsPhone } from '@/platform/runtime'
import { complete, listOf } from '@/shell/api/answer'
import { $request } from '@/shell/api/request'
import { usePage } from '@/shell/page/page'
import type { Bill } from './bill'
import { isByApp, type PayMethod } from './methods'

/** The ways to pay a bill, and the one that the person has chosen: the first until he does. */
export function useMethods(bill: Bill) {
  const methods = shallowRef<PayMethod[]>()
  const chosen = ref(0)
  const method = computed(() => methods.value?.[chosen.value])

  async function load() {
    if (!bill.kind) return
    const { Data } = await $request<PayMethod[] | null>({
      url: 'pay/GetPayMethod',
      method: 'POST',
      data: { payOrderType: bill.kind === 'movie' ? undefined : bill.kind },
      showLoading: false,
    }).finally(() => (methods.value ??= []))
    const before = method.value?.PayMethodId
    methods.value = listOf<PayMethod>(Data)
      .map(offered => complete(offered, { numbers: ['PayType', 'PayPlatform'] }))
      .filter(offered => actsAsPhone || !isByApp(offered))
    const place = methods.value.findIndex(({ PayMethodId }) => PayMethodId === before)
    chosen.value = Math.max(0, place)
  }
  usePage().onShow(load)
  return { methods, chosen, method, load }
}
