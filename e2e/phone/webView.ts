import { bridge, type Platform, type Plugin } from './plugins'

/** What runs in the page before the app: the bridge of the packaged app, and the phone's end of it. */
export const webView = (
  platform: Platform,
  plugins: Plugin[],
  server: string,
) => `if (self === top && origin !== 'null') {
  (${phoneEnd})(${JSON.stringify({ platform, server, headers: plugins.map(headerOf) })})
  ${bridge(platform)}
}`

const headerOf = ({ name, methods }: Plugin) => ({
  name,
  methods: [
    { name: 'addListener' },
    { name: 'removeListener' },
    ...['removeAllListeners', 'checkPermissions', 'requestPermissions', ...methods].map(method => ({
      name: method,
      rtype: 'promise',
    })),
  ],
})

/** Runs in the page, and knows nothing of this file. The test answers as `phoneAsks`, and tells by `phoneTells`. */
function phoneEnd({ platform, server, headers }: { platform: Platform; server: string; headers: object[] }) {
  const view = window as any
  view.Capacitor = { PluginHeaders: headers }
  view.WEBVIEW_SERVER_URL = origin

  // the person has agreed that the app reads data of the phone
  localStorage.setItem('privacyAgreed', 'true')

  // the local services stand in for the servers
  const local = (address: string) => {
    const url = new URL(address, origin)
    const asked = url.pathname === '/_capacitor_http_interceptor_' ? url.searchParams.get('u')! : url.href
    return asked.replace(server, origin)
  }
  const { fetch, WebSocket } = view
  view.fetch = (address: string, options: object) => fetch(local(address), options)
  view.WebSocket = class extends WebSocket {
    constructor(address: string) {
      super(address.replace(server.replace('https', 'wss'), origin.replace('http', 'ws')))
    }
  }
  const request = async ({ url, method, headers, data }: any) => {
    const body = typeof data === 'string' ? data : JSON.stringify(data)
    // without a type the phone sends nothing
    const isSent = new Headers(headers).has('content-type')
    const answer = await fetch(local(url), { method, headers, body: isSent ? body : undefined })
    const isJson = answer.headers.get('content-type')?.includes('json')
    return {
      data: {
        url,
        status: answer.status,
        headers: Object.fromEntries(answer.headers),
        data: isJson ? await answer.json() : await answer.text(),
      },
    }
  }

  const listeners = new Map<string, string>()
  view.phoneTells = (event: string, data: unknown) => {
    const hearing = [...listeners].filter(([, heard]) => heard === event)
    for (const [callbackId] of hearing) view.Capacitor.fromNative({ callbackId, success: true, data })
    return hearing.length > 0
  }
  async function take(call: any) {
    const { pluginId, methodName, options, callbackId } = call
    if (methodName === 'addListener') return listeners.set(callbackId, `${pluginId}.${options.eventName}`)
    if (methodName === 'removeListener') return listeners.delete(options.callbackId)
    if (methodName === 'removeAllListeners')
      listeners.forEach((event, id) => event.startsWith(`${pluginId}.`) && listeners.delete(id))
    const answer =
      pluginId === 'CapacitorHttp'
        ? await request(options).catch(error => ({ error: { message: String(error) } }))
        : await view.phoneAsks(pluginId, methodName, options)
    view.Capacitor.fromNative({ callbackId, success: !answer.error, ...answer })
  }
  if (platform === 'ios') {
    view.webkit = { messageHandlers: { bridge: { postMessage: take } } }
    view.CapacitorNativeConfig = { httpEnabled: true }
  } else {
    view.androidBridge = { postMessage: (text: string) => take(JSON.parse(text)) }
    view.CapacitorHttpAndroidInterface = { isEnabled: () => true }
  }

  let isInFront = true
  Object.defineProperty(document, 'visibilityState', { get: () => (isInFront ? 'visible' : 'hidden') })
  view.phoneShows = (isShown: boolean) => {
    isInFront = isShown
    document.dispatchEvent(new Event('visibilitychange'))
  }
  // the camera looks at a picture
  navigator.mediaDevices.getUserMedia = async () => {
    const picture = new Image()
    picture.src = (await view.phoneAsks('web', 'camera', {})).data
    await picture.decode()
    const canvas = document.createElement('canvas')
    canvas.width = picture.width
    canvas.height = picture.height
    setInterval(() => canvas.getContext('2d')!.drawImage(picture, 0, 0), 100)
    return canvas.captureStream()
  }
}
