import { App } from '@capacitor/app'
import { Capacitor, SystemBars, SystemBarsStyle } from '@capacitor/core'
import { PhoneError } from './standIn'

/** True in the packaged app, false in a browser. */
export const isPhone = Capacitor.isNativePlatform()
export const platformName = () => Capacitor.getPlatform()

/** Where the page itself came from; the local services stand at the same origin. */
export const origin = location.origin

export interface SystemInfo {
  brand: string
  model: string
  /** Name and version, such as "iOS 14.2". */
  system: string
}

export async function systemInfo(): Promise<SystemInfo> {
  const { Device } = await import('@capacitor/device')
  const info = await Device.getInfo()
  const system = { ios: 'iOS', android: 'Android' }[info.operatingSystem as string] ?? info.operatingSystem
  return { brand: info.manufacturer, model: info.model, system: `${system} ${info.osVersion}` }
}

export interface AppVersion {
  versionCode: number
  versionName: string
}

export async function appVersion(): Promise<AppVersion> {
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

/** Leaves the app for an address: the system's browser, another app by its link, an app market. */
export function openOutside(address: string) {
  const { protocol } = new URL(address, origin)
  if (/^(javascript|data|blob|vbscript):$/.test(protocol)) throw new PhoneError('refused')
  if (isPhone) open(address, '_system')
  else location.assign(address)
}

/** Opens the phone's settings; an iPhone has a way to those of the app only. Resolves when the person is back. */
export async function openSettings(of: 'app' | 'location' | 'system') {
  if (!isPhone) return
  const { AndroidSettings, IOSSettings, NativeSettings } = await import('capacitor-native-settings')
  const { ApplicationDetails, Location, Settings } = AndroidSettings
  const optionAndroid = { app: ApplicationDetails, location: Location, system: Settings }[of]
  await NativeSettings.open({ optionAndroid, optionIOS: IOSSettings.App })
}

/** Clock and battery are written light or dark, to stand out from what lies under them. */
export function colourSystemBars(isLight: boolean) {
  if (isPhone) void SystemBars.setStyle({ style: isLight ? SystemBarsStyle.Dark : SystemBarsStyle.Light })
}

/** Does the person see the app? Another one that was opened lies over it. */
export const isInFront = () => document.visibilityState === 'visible'

export function onForeground(hook: () => void) {
  if (isPhone) void App.addListener('appStateChange', state => state.isActive && hook())
  else document.addEventListener('visibilitychange', () => document.visibilityState === 'visible' && hook())
}

/** The back key of an Android phone. A browser's back button arrives through its history instead. */
export function onBackKey(hook: () => void) {
  if (isPhone) void App.addListener('backButton', hook)
}

/** The app was opened by an address that belongs to it, such as the return from another app. */
export function onOpenedByAddress(hook: (address: string) => void) {
  if (isPhone) void App.addListener('appUrlOpen', event => hook(event.url))
}

export const networkType = async (): Promise<string> => {
  if (!isPhone) return navigator.onLine ? 'unknown' : 'none'
  const { Network } = await import('@capacitor/network')
  return (await Network.getStatus()).connectionType
}

export async function copyText(text: string) {
  if (isPhone) {
    const { Clipboard } = await import('@capacitor/clipboard')
    return Clipboard.write({ string: text })
  }
  await navigator.clipboard.writeText(text)
}
