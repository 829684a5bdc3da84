import type { Page } from '@/shell/page/page'
import { paths } from '@/shell/page/paths'

/** Taking more coupons needs a balance of `least` yuan. Tells the user so and offers the stored-value cards. */
export async function askToTopUp({ confirmDialog, navigateTo }: Page, least: string) {
  const content = `您的充值卡金额低于${least}元不能继续领取优惠券～`
  if (await confirmDialog({ title: '充值提醒', content, confirmText: '前往充值' })) await navigateTo(paths.refillCards)
}
