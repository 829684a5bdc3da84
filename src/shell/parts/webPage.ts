import type { Page } from '../page/page'
import { personal } from '../store/personal'

/** The full address of a web page, or '' for what isn't one, such as a script. */
export function webAddress(address: string) {
  try {
    const { protocol, href } = new URL(address)
    return /^https?:$/.test(protocol) ? href : ''
  } catch {
    return ''
  }
}

/** The address that the web view opens with; `sells`: it may hand over orders to be paid. */
export const shownWebPage = personal(() => ({ address: '', sells: false }))

/** Opens an outside address in the web view. `sells`: it may hand over orders to be paid. */
export function openWebPage({ isOnTop, navigateTo }: Page, address: string, sells = false) {
  if (isOnTop()) shownWebPage.value = { address, sells }
  return navigateTo('navPage/codePage/webview')
}
