import { actsAsPhone, appVersion, openOutside, platformName } from '@/platform/runtime'
import { quietCall } from '../api/call'
import { Handled, Refused } from '../api/errors'
import { flag, number, type Read, record, text } from '../api/record'
import { confirmDialog, notice } from '../page/dialogs'

type UpdateKind = 'forcibly' | 'solicit' | 'silent'
const kinds: Record<number, UpdateKind> = { 1: 'forcibly', 2: 'solicit', 3: 'silent' }

const Update = record({
  IsUpdate: flag,
  UpdateType: number,
  OutVersion: text,
  AppUpdateContent: text,
  DownloadUrl: text,
})

/**
 * Asks the server for a newer version. `isPrompt` is true when the user wants to know, who is then told as
 * well that there is none. A package is only ever handed to the system, which checks who signed it.
 */
export async function checkForUpdate(isPrompt = false) {
  const tellOfNone = () => (isPrompt ? notice('您当前已经是最新版本了~') : undefined)
  // the web pages have no version to install, and a forced one would lock their visitors out
  if (!actsAsPhone) return tellOfNone()
  const { versionCode, versionName } = await appVersion()
  const own = {
    inVersion: versionCode,
    outVersion: versionName,
    setupPage: isPrompt,
    ActiveUsers: isPrompt ? '' : 'ActiveUsers',
    appType: platformName() === 'android' ? 1 : 2,
  }
  const update = await quietCall('AppVersion/GetAppVersion', own)
    .then(Update)
    .catch(error => {
      // nobody has to hear that there was no answer
      throw error instanceof Refused ? error : new Handled('no answer')
    })
  if (!update?.IsUpdate) return tellOfNone()
  const kind = kinds[update.UpdateType]
  // who has asked hears of every kind
  if (!kind || (kind === 'silent' && !isPrompt)) return
  if (/^https:\/\//.test(update.DownloadUrl)) await offer(kind, update)
  else if (isPrompt) notice('安装失败')
}

async function offer(kind: UpdateKind, update: Read<typeof Update>) {
  const isForced = kind === 'forcibly'
  const wants = await confirmDialog({
    title: `发现新版本 ${update.OutVersion}`,
    content: update.AppUpdateContent,
    confirmText: '立即更新',
    cancelText: '以后再说',
    showCancel: !isForced,
  })
  if (wants) openOutside(update.DownloadUrl)
  if (isForced) await offer(kind, update)
}
