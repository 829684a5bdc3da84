import { App } from '@capacitor/app'
import { Capacitor } from '@capacitor/core'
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

export function exitApp() {
  if (isPhone) void App.exitApp()
}

/** Leaves the app for an address: the system's browser, another app by its link, an app market. */
export function openOutside(address: string) {
  const { protocol } = new URL(address, origin)
  if (/^(javascript|data|blob|vbscript):$/.test(protocol)) throw new PhoneError('refused')
  if (isPhone) open(address, '_system')
  else location.assign(address)
}

export async function openSystemSettings() {
  if (platformName() === 'android') open('intent:#Intent;action=android.settings.SETTINGS;end', '_system')
  if (platformName() === 'ios') open('App-Prefs:root=Privacy&path=SETTINGS', '_system')
}

export async function openAppSettings() {
  if (platformName() === 'android')
    open(
      'intent:#Intent;action=android.settings.APPLICATION_DETAILS_SETTINGS;data=package:com.shuobei.app;end',
      '_system',
    )
  if (platformName() === 'ios') open('app-settings:', '_system')
}

/** Is another app installed? Only a phone can tell; a browser takes it as there, so that its stand-in opens. */
export async function isInstalled(app: 'wechat') {
  if (!isPhone) return true
  const { wechat } = await import('./wechat')
  return app === 'wechat' && (await (await wechat()).isInstalled()).installed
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
