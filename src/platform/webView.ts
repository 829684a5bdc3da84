import { safeAddress } from './runtime'

/**
 * Shows a web page on a phone, in a browser that lies over the app and can't reach into it. `reached` hears each address
 * that is opened there, and closes the browser by returning true. The phone's way back closes it too, however far the
 * person has gone there. Resolves once it is closed.
 */
export async function showWebPage(address: string, reached: (address: string) => boolean) {
  const { DefaultWebViewOptions, InAppBrowser } = await import('@capacitor/inappbrowser')
  const closed = new Promise<void>(resolve => void InAppBrowser.addListener('browserClosed', () => resolve()))
  await InAppBrowser.addListener('browserPageNavigationCompleted', ({ url }) => {
    if (url && reached(url)) void InAppBrowser.close()
  })
  try {
    const android = { ...DefaultWebViewOptions.android, hardwareBack: false }
    const options = { ...DefaultWebViewOptions, android, showURL: true, closeButtonText: '关闭' }
    await InAppBrowser.openInWebView({ url: safeAddress(address), options })
    await closed
  } finally {
    InAppBrowser.removeAllListeners()
  }
}
