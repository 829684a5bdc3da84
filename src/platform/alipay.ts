import { onOpenedByAddress, openOutside } from './runtime'

/** Hands a text signed by our server to the Alipay app. Resolves with the address by which that comes back. */
export function askAlipay(dataString: string): Promise<string> {
  const scheme = import.meta.env.VITE_ALIPAY_SCHEME || 'ftsymv999861263'
  const call = { requestType: 'SafePay', fromAppUrlScheme: scheme, dataString }
  return new Promise(resolve => {
    onOpenedByAddress(address => address.startsWith(`${scheme}://`) && resolve(decodeURIComponent(address)))
    openOutside(`alipay://alipayclient/?${encodeURIComponent(JSON.stringify(call))}`)
  })
}
