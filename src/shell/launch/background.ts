import { privacyAgreed } from '@/platform/privacy'
import { clearIconBadge, notify, type PushMessage, startPush } from '@/platform/push'
import { appVersion, keepLinesSafe, onForeground, platformName, reloadApp, systemInfo } from '@/platform/runtime'
import { storage } from '@/platform/storage'
import { lookUpAddress } from '../api/ipAddress'
import { loadAgain, loadTable, openOutsideAddress } from '../page/navigation'
import { chatIdentity } from '../session/identity'
import { reportEndedLogins } from '../session/login'
import { hidePages, isSignedIn } from '../session/session'
import { askForUser } from '../session/user'

/** What every call tells the server of this phone; values that come late travel with the calls after them. */
async function recordDevice() {
  storage.set('VersionNumber', (await appVersion()).versionName)
  await privacyAgreed
  const { brand, model, system } = await systemInfo()
  storage.set('MobilePhoneModel', brand || ` ${model}`)
  storage.set('MobileSystemModel', system)
}

async function openPushed({ title, payload }: PushMessage, isTapped: boolean) {
  void clearIconBadge()
  const content = (payload as { content?: string } | null)?.content
  // a tapped one has been shown already
  if (!isTapped && platformName() === 'ios' && content) await notify(title, content, JSON.stringify(payload))
  if (typeof payload === 'string') await openOutsideAddress(payload)
}

/** The work of every launch. Nothing on the screen waits for it. */
export function workInBackground() {
  keepLinesSafe()
  void clearIconBadge()
  onForeground(() => {
    void clearIconBadge()
    void loadAgain()
    void reportEndedLogins()
    // a page may ask only the chat or the rental side, which don't know that the login has ended
    if (isSignedIn()) void askForUser().catch(() => {})
  })
  // another tab of the browser has heard so
  storage.onChange('TokenEnded', (_, hasEnded) => hasEnded && hidePages(true))
  // somebody has signed in or out in another tab; a person who signs in again goes on with what he was writing here
  storage.onChange('userInfo', (before, now) => {
    if (chatIdentity(before).userId !== chatIdentity(now).userId) reloadApp()
    else hidePages(!isSignedIn())
  })
  // when the first screen stands: what the next page needs, and two pages that are opened when nothing can be loaded
  setTimeout(() => {
    loadTable().catch(() => {})
    void Promise.all([import('./ErrorPage.vue'), import('./MaintenancePage.vue')])
  }, 1000)
  lookUpAddress()
  void recordDevice().catch(() => {})
  void reportEndedLogins()
  void privacyAgreed
    .then(() => startPush(openPushed))
    .then(
      id => storage.set('GeTuiCid', id),
      () => {},
    )
}
