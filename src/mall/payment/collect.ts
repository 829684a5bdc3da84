import { payInMiniProgram, payWithAlipay, payWithWechat } from '@/platform/payment'
import { isInFront, isPhone } from '@/platform/runtime'
import { hasWechat } from '@/platform/wechat'
import { notice } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { useAppStore } from '@/shell/store/appStore'
import { ALIPAY, OUTSIDE, WECHAT, type PayMethod } from './bill'
import type { useSettlement } from './settlement'

/** A created payment, as far as the app that collects it needs it. */
export interface Created {
  PayOrderID: string
  WxPayParam?: Record<string, string>
  OrderString?: string
  MinPayWeChatAppId: string
  MinPayWeChatPayUrl: string
  ServerUrl: string
  SendMsg: string
}

/** Hands payments to WeChat and Alipay. */
export function useCollection({ follow }: ReturnType<typeof useSettlement>) {
  const page = usePage()
  let goOn = () => {}
  // a moment later, since an app that does tell how it went tells it on the way back
  page.onShow(() => void page.after(1000, goOn))

  /**
   * Waits for the other app. One that a person left by hand says nothing, and so does one that never opened:
   * then this page goes on after the return to it, or after a while in which it was never left.
   */
  const wait = (told: Promise<void>) =>
    Promise.race([
      told,
      new Promise<void>(resolve => {
        goOn = resolve
        page.after(15000, () => isPhone && isInFront() && resolve())
      }),
    ])

  async function useSheet(sheet: Promise<unknown>, id: string) {
    await wait(
      sheet.then(
        () => void follow(id, true),
        () => notice('支付失败'),
      ),
    )
    // whatever the sheet has said, or hasn't, only the server knows whether money has moved
    void follow(id)
  }

  return async function collect({ PayType, PayPlatform }: PayMethod, created: Created) {
    const { PayOrderID, WxPayParam, OrderString } = created
    if (PayType === WECHAT && PayPlatform === 1 && WxPayParam) return useSheet(payWithWechat(WxPayParam), PayOrderID)
    if (PayType === ALIPAY && PayPlatform === 2 && OrderString) return useSheet(payWithAlipay(OrderString), PayOrderID)
    if (PayType === WECHAT && PayPlatform === OUTSIDE) {
      if (!(await hasWechat())) return notice('微信应用未安装')
      void follow(PayOrderID)
      await wait(
        payInMiniProgram(created.MinPayWeChatAppId, created.MinPayWeChatPayUrl).catch(() => notice('支付失败')),
      )
    } else if (PayType === ALIPAY && PayPlatform === OUTSIDE) {
      useAppStore().setPay(`${created.ServerUrl}?sendMsg=${created.SendMsg}`)
      await page.redirectTo('shopPage/order/paywebview', { ...page.query, PayOrderID })
    } else notice('支付失败')
  }
}
