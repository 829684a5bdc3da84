import type { Page } from '../page/page'
import { useAppStore } from '../store/appStore'

/** The full address of a web page, or '' for what isn't one, such as a script. */
export function webAddress(address: string) {
  try {
    const { protocol, href } = new URL(address)
    return /^https?:$/.test(protocol) ? href : ''
  } catch {
    return ''
  }
}

/** Opens an outside address in the web view. `sells`: it may hand over orders to be paid. */
export function openWebPage({ isOnTop, navigateTo }: Page, address: string, sells = false) {
  if (isOnTop()) useAppStore().setUrl(address, sells)
  return navigateTo('navPage/codePage/webview')
}
