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

/** The address that the web view opens with. */
export const shownWebPage = personal(() => '')

/** Opens an outside address in the web view. */
export function openWebPage({ isOnTop, navigateTo }: Page, address: string) {
  if (isOnTop()) shownWebPage.value = address
  return navigateTo('navPage/codePage/webview')
}
