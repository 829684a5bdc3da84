/** `PayType`: what pays. */
export const WECHAT = 1
export const ALIPAY = 2
export const BALANCE = 4

/** `PayPlatform`: where WeChat and Alipay collect: in a sheet over the app, or outside of it. */
export const WECHAT_SHEET = 1
export const ALIPAY_SHEET = 2
export const OUTSIDE = 3

/** A way to pay, as the server offers it. */
export interface PayMethod {
  PayType: number
  PayMethodId: string
  PayPlatform: number
  PayName: string
  PayIco: string
}

/** Can the app collect a payment of this method? The server may offer more. */
export const isKnown = ({ PayType }: PayMethod) => [WECHAT, ALIPAY, BALANCE].includes(PayType)

/** Does another app on the phone collect it? */
export const isByApp = ({ PayType, PayPlatform }: PayMethod) =>
  PayType === WECHAT || (PayType === ALIPAY && PayPlatform !== OUTSIDE)
