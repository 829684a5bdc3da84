import { navigateTo, redirectTo } from './navigation'
import { useAppStore } from './store/appStore'

/** Is this an address that may be shown inside the app? Script and data addresses are not. */
export const isWebAddress = (address: string) => /^https?:\/\/[^\s]+$/i.test(address)

/** Opens an outside address in the web view. */
export function openWebPage(address: string, { replace = false } = {}) {
  useAppStore().setUrl(address)
  return (replace ? redirectTo : navigateTo)('navPage/codePage/webview')
}
