import { askAlipay } from './alipay'
import { http } from './http'
import { isPhone, origin } from './runtime'
import { openMiniProgram } from './share'
import { PhoneError, standIn } from './standIn'
import { wechat } from './wechat'

/** The stand-in of a payment sheet: the local services hear of the payment before the app does. */
async function payInBrowser(method: string, order: unknown) {
  const { value } = await standIn({
    title: method,
    text: '这里代替手机上的支付页面，请选择支付结果',
    options: [
      { text: '确认付款', value: 'pay' },
      { text: '取消', value: 'cancel' },
      { text: '付款失败', value: 'fail' },
    ],
  })
  if (value === 'fail') throw new PhoneError('failed')
  if (value !== 'pay') throw new PhoneError('cancelled')
  const { status } = await http({
    url: `${origin}/pay/settle`,
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: { order },
  })
  if (status !== 200) throw new PhoneError('failed')
}

/** Opens the WeChat Pay sheet with the order as the server made it. Rejects when it was not paid. */
export async function payWithWechat(order: Record<string, string>) {
  if (!isPhone) return payInBrowser('微信支付', order)
  const CapacitorWechat = await wechat()
  try {
    await CapacitorWechat.sendPaymentRequest({
      partnerId: order.partnerid ?? order.partnerId,
      prepayId: order.prepayid ?? order.prepayId,
      nonceStr: order.noncestr ?? order.nonceStr,
      timeStamp: order.timestamp ?? order.timeStamp,
      package: order.package,
      sign: order.sign,
    })
  } catch (error) {
    throw new PhoneError('cancelled', String(error))
  }
}

/** Opens the mini program that collects a payment. It tells nothing of how that went. */
export async function payInMiniProgram(id: string, path: string) {
  if (isPhone) await openMiniProgram(id, path)
  else await payInBrowser('微信小程序', path).catch(() => {})
}

/** Opens the Alipay sheet with the signed order text. Rejects when it was not paid. */
export async function payWithAlipay(order: string) {
  if (!isPhone) return payInBrowser('支付宝', order)
  if (!/"ResultStatus"\s*:\s*"?9000/i.test(await askAlipay(order))) throw new PhoneError('cancelled')
}
