import { ref } from 'vue'
import { call } from '@/shell/api/call'
import { orNothing } from '@/shell/api/errors'
import { flag, record } from '@/shell/api/record'

const Payment = record({ IfPay: flag })

/** Whether the user has a stored-value card. Without one he is offered one after he has ordered. */
export function useIfPay() {
  const isRecharge = ref(true)
  async function getIfPay() {
    const payment = await call('RechargeableCard/IfPayRechargeableCard').then(Payment).catch(orNothing)
    if (payment) isRecharge.value = payment.IfPay
  }
  return { isRecharge, getIfPay }
}
