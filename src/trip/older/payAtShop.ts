import { orNotice } from '@/shell/api/refused'
import { notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'
import { theRider } from '@/shell/rental/riderLogin'
import { tripCommand } from '@/shell/rental/tripCall'
import { payIn, toShop } from '../topUp'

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
  await payIn(page, { ...payment, fields: { ...toShop(mshop), rtype } })
  notice('支付成功', 'success')
  void bindToShop(mshop)
}

async function bindToShop(shopId: string | number) {
  if (!shopId) return
  const { id } = await theRider()
  const lost = '绑定失败'
  await tripCommand('/MemberUser/userBindShop', { id, shopId }, { lost }).catch(orNotice(lost))
}
