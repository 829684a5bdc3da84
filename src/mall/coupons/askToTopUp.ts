import type { Page } from '@/shell/page/page'

/** Only users with enough money on their stored-value card may take more coupons. Tells how much, and leads to the card. */
export async function askToTopUp({ confirmDialog, navigateTo }: Page, least: string) {
  const content = `您的充值卡金额低于${least}元不能继续领取优惠券～`
  if (await confirmDialog({ title: '充值提醒', content, confirmText: '前往充值' }))
    await navigateTo('shopPage/order/refillcard')
}
