import { onOpenedByAddress, openOutside } from './runtime'

const scheme = import.meta.env.VITE_ALIPAY_SCHEME || 'ftsymv999861263'

/** Set while a question is open. Any app can open our address, so it counts for that question alone, and once. */
let waiting: ((address: string) => void) | undefined
let isListening = false
function listen() {
  if (isListening) return
  isListening = true
  onOpenedByAddress(address => {
    if (!address.startsWith(`${scheme}://`)) return
    waiting?.(decodeURIComponent(address))
    waiting = undefined
  })
}

/** Hands a text signed by our server to the Alipay app. Resolves with the address by which that comes back. */
export function askAlipay(dataString: string): Promise<string> {
  listen()
  const call = { requestType: 'SafePay', fromAppUrlScheme: scheme, dataString }
  return new Promise(resolve => {
    waiting = resolve
    openOutside(`alipay://alipayclient/?${encodeURIComponent(JSON.stringify(call))}`)
  })
}
