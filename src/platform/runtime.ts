import { App } from '@capacitor/app'
import { Capacitor, SystemBars, SystemBarsStyle, SystemBarType } from '@capacitor/core'
import { origin } from './origin'
import { PhoneError } from './phoneError'
import { hasStandIns } from './standIn'

/** True in the packaged app, false in a browser. */
export const isPhone = Capacitor.isNativePlatform()
export const platformName = () => Capacitor.getPlatform()
/** Is there what only a phone has, such as other apps and an address book, or a stand-in for it? Else nothing offers it. */
export const actsAsPhone = isPhone || hasStandIns

/** A phone lets the app reach nothing over a plain line, but its own files. */
export const safeAddress = (address: string) =>
  isPhone && !address.startsWith(`${origin}/`) ? address.replace(/^http:/, 'https:') : address
/** The same for whatever a page shows, such as its pictures. */
export function keepLinesSafe() {
  if (!isPhone) return
  const policy = document.createElement('meta')
  policy.httpEquiv = 'Content-Security-Policy'
  policy.content = 'upgrade-insecure-requests'
  document.head.append(policy)
}

/** What the phone is. `system` is a name with its version, such as "iOS 14.2". */
export async function systemInfo() {
  const { Device } = await import('@capacitor/device')
  const info = await Device.getInfo()
  const system = { ios: 'iOS', android: 'Android' }[info.operatingSystem as string] ?? info.operatingSystem
  return { brand: info.manufacturer, model: info.model, system: `${system} ${info.osVersion}` }
}

export async function appVersion() {
  if (!isPhone) return { versionCode: __APP_VERSION_CODE__, versionName: __APP_VERSION__ }
  const info = await App.getInfo()
  return { versionCode: Number(info.build), versionName: info.version }
}

export const reloadApp = () => location.reload()

/** Only Android lets an app end itself; false where the person has to close it. */
export function exitApp() {
  if (platformName() !== 'android') return false
  void App.exitApp()
  return true
}

/** Sets the colour of the system's status bar, light text for dark pages. */
export function colourSystemBars(isLight: boolean) {
  if (!isPhone) return
  const style = isLight ? SystemBarsStyle.Dark : SystemBarsStyle.Light
  // before web view 140 Android draws a bar of its own behind them
  const webView = Number(/Chrome\/(\d+)/.exec(navigator.userAgent)?.[1] ?? 140)
  void SystemBars.setStyle(webView < 140 ? { style: SystemBarsStyle.Default } : { style, bar: SystemBarType.StatusBar })
}

/** Is the app in the foreground? */
export const isInFront = () => document.visibilityState === 'visible'

const onAppState = (wanted: boolean) => (hook: () => void) => {
  if (isPhone) {
    const listening = App.addListener('appStateChange', ({ isActive }) => isActive === wanted && hook())
    return () => void listening.then(listener => listener.remove())
  }
  const changed = () => isInFront() === wanted && hook()
  document.addEventListener('visibilitychange', changed)
  return () => document.removeEventListener('visibilitychange', changed)
}
/** Runs whenever the app returns to the foreground. Returns the function that stops it. */
export const onForeground = onAppState(true)
/** Runs whenever he leaves it, be it for a moment, or locks the phone. Returns its own end. */
export const onBackground = onAppState(false)

/** Resolves as soon as the app is in the foreground. */
export async function inFront() {
  while (!isInFront()) await new Promise(resolve => setTimeout(resolve, 300))
}

/** Waits for something no longer than so many milliseconds, and rejects as 'unavailable' then. */
export const inTime = <Word>(word: Promise<Word>, most: number) =>
  Promise.race([word, new Promise<never>((_, reject) => setTimeout(() => reject(new PhoneError('unavailable')), most))])

/**
 * Waits for the word of another app that lies over this one. Who comes back from there by hand brings none: then the
 * wait ends a moment after his return, and rejects as 'silent'. How it went, such as whether money has moved, only a
 * server can know; what no server knows wasn't done.
 */
export function untilReturn<Word>(word: Promise<Word>, moment = 1000): Promise<Word> {
  let stop = () => {}
  const silence = new Promise<never>((_, reject) => {
    // an app that does tell tells it on the way back
    const end = () => isInFront() && reject(new PhoneError('silent'))
    stop = onForeground(() => setTimeout(end, moment))
  })
  return Promise.race([word, silence]).finally(stop)
}

/**
 * The same for a page of the system, such as the choice of an app to share with. Only Android lays it over the app;
 * elsewhere it opens inside, stays when the person leaves the app with it, and tells how it ended.
 */
export const untilSystemReturns = <Word>(word: Promise<Word>, moment?: number) =>
  platformName() === 'android' ? untilReturn(word, moment) : word

/** For apps that return no result: coming back from them is enough. */
export function unlessSilent(error: PhoneError) {
  if (error.reason !== 'silent') throw error
}

/**
 * Leaves the app for an address: the system's browser, another app by its link, an app market. False when nothing on
 * the phone takes it.
 */
export async function openOutside(address: string): Promise<boolean> {
  const { protocol, href } = new URL(address, origin)
  // Android knows the scheme of an app in no other letters than the app has written it with
  const [, scheme] = /^\s*(?!https?:)([a-z][a-z\d+.-]*:)/i.exec(address) ?? ['', protocol]
  if (/^(javascript|data|blob|vbscript):$/.test(protocol)) throw new PhoneError('refused')
  if (!isPhone) {
    location.assign(address)
    return true
  }
  const { AppLauncher } = await import('@capacitor/app-launcher')
  const opened = await untilReturn(AppLauncher.openUrl({ url: scheme + href.slice(protocol.length) })).catch(
    unlessSilent,
  )
  return opened?.completed !== false
}

/** Opens the phone's settings; an iPhone has a way to those of the app only. */
export async function openSettings(of: 'app' | 'location' | 'system') {
  if (!isPhone) return
  const { AndroidSettings, IOSSettings, NativeSettings } = await import('capacitor-native-settings')
  const { ApplicationDetails, Location, Settings } = AndroidSettings
  const optionAndroid = { app: ApplicationDetails, location: Location, system: Settings }[of]
  await untilReturn(NativeSettings.open({ optionAndroid, optionIOS: IOSSettings.App })).catch(unlessSilent)
}

/** The back key of an Android phone. A browser's back button arrives through its history instead. */
export const onBackKey = (hook: () => void) => void App.addListener('backButton', hook)

/** The app was opened by an address that belongs to it, such as the return from another app. */
export const onOpenedByAddress = (hook: (address: string) => void) =>
  void App.addListener('appUrlOpen', event => hook(event.url))

export async function isOffline() {
  if (!isPhone) return !navigator.onLine
  const { Network } = await import('@capacitor/network')
  return (await Network.getStatus()).connectionType === 'none'
}

export async function copyText(text: string) {
  if (isPhone) {
    const { Clipboard } = await import('@capacitor/clipboard')
    return Clipboard.write({ string: text })
  }
  await navigator.clipboard.writeText(text)
}
