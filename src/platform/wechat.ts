import { isPhone } from './runtime'

/** The WeChat plugin; it is told the app's WeChat id before its first use. */
let ready: Promise<unknown> | undefined

export async function wechat() {
  const { CapacitorWechat } = await import('@capgo/capacitor-wechat')
  const appId = import.meta.env.VITE_WECHAT_APP_ID
  if (isPhone && appId) await (ready ??= CapacitorWechat.initialize({ appId }))
  return CapacitorWechat
}

/** Only a phone can tell; a browser takes it as there, so that its stand-in opens. */
export const hasWechat = async () => !isPhone || (await (await wechat()).isInstalled()).installed
