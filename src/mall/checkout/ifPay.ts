import { ref } from 'vue'
import { $request } from '@/shell/api/request'

/** Whether the person has a stored-value card. Whoever has none is offered one once his order is made. */
export function useIfPay() {
  const isRecharge = ref(true)
  async function getIfPay() {
    const { Data } = await $request<{ IfPay: boolean } | null>({ url: 'RechargeableCard/IfPayRechargeableCard' })
    if (Data) isRecharge.value = Data.IfPay
  }
  return { isRecharge, getIfPay }
}
