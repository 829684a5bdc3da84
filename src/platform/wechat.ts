import { isPhone } from './runtime'

/** The WeChat plugin; it is told the app's WeChat id before its first use. */
let ready: Promise<unknown> | undefined

export async function wechat() {
  const { CapacitorWechat } = await import('@capgo/capacitor-wechat')
  const appId = import.meta.env.VITE_WECHAT_APP_ID
  if (isPhone && appId) await (ready ??= CapacitorWechat.initialize({ appId }))
  return CapacitorWechat
}
