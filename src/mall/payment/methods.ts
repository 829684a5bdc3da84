/** `PayType`: what pays. */
export const WECHAT = 1
export const ALIPAY = 2
export const BALANCE = 4
/** What else an order's `PaymentMethod` may be. The app itself can't pay by these. */
export const UNIONPAY = 3
export const GIFT_COUPON = 5

/** `PayPlatform`: where WeChat and Alipay collect: in a sheet over the app, or outside of it. */
export const WECHAT_SHEET = 1
export const ALIPAY_SHEET = 2
export const OUTSIDE = 3

/** The ways to pay that the app knows, and whether another app on the phone collects by them. */
export const isByApp = {
  [WECHAT]: () => true,
  [ALIPAY]: (platform: number) => platform !== OUTSIDE,
  [BALANCE]: () => false,
}
export type PayType = keyof typeof isByApp
