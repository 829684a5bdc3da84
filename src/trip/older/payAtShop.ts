import { watch } from 'vue'
import { notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'
import { refreshRider, theRider } from '@/shell/session/rider'
import { tripCommand } from '@/shell/api/tripCall'
import { orNotice } from '@/shell/api/refused'
import { unsettled } from '@/shell/api/unsettled'
import { useTrips } from '@/shell/store/riderSession'
import { spendable } from '../figures'
import { askToPayAgain, payIn, toShop } from '../topUp'

interface Payment {
  /** In yuan. */
  payment: number
  ask?: () => Promise<boolean>
  /** The shop that gets it. */
  mshop: string | number
  /** 1 for a renewal, 0 without earlier orders. */
  rtype?: number
}

/** Tops up by WeChat and binds the rider to the shop that got the money. Throws a `Refused` when he hasn't paid. */
export async function payAtShop(page: Page, { mshop, rtype, ...payment }: Payment) {
  const fields = { ...toShop(mshop), rtype }
  const rider = await refreshRider()
  const balance = spendable(rider)
  // his balance before the last payment: while it is the same, that payment hasn't arrived
  const before = unsettled<number>('paid at shop', rider.id)
  if (before.get() === balance) await askToPayAgain(page)
  await payIn(page, { ...payment, fields, cancelled: '取消支付或支付发生错误' })
  before.set(balance)
  // once it has arrived he may spend it down to the same balance
  watch(() => spendable(useTrips().userInfo), before.forget, { once: true })
  notice('支付成功', 'success')
  void bindToShop(mshop)
}

async function bindToShop(shopId: string | number) {
  if (!shopId) return
  const { id } = await theRider()
  const lost = '绑定失败'
  await tripCommand('/MemberUser/userBindShop', { id, shopId }, { lost }).catch(orNotice(lost))
}
