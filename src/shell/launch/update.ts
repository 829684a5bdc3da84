import { appVersion, openOutside, platformName } from '@/platform/runtime'
import { confirmDialog, notice } from '../page/dialogs'
import { $request } from '../api/request'

type UpdateKind = 'forcibly' | 'solicit' | 'silent'
const kinds: Record<number, UpdateKind> = { 1: 'forcibly', 2: 'solicit', 3: 'silent' }

/**
 * Asks the server for a newer version. `isPrompt` is true when the user wants to know, who is then told as
 * well that there is none. A package is only ever handed to the system, which checks who signed it.
 */
export async function checkForUpdate(isPrompt = false) {
  const { versionCode, versionName } = await appVersion()
  const { ErrorCode, Data, Msg } = await $request({
    url: 'AppVersion/GetAppVersion',
    method: 'POST',
    showLoading: false,
    data: {
      inVersion: versionCode,
      outVersion: versionName,
      setupPage: isPrompt,
      ActiveUsers: isPrompt ? '' : 'ActiveUsers',
      appType: platformName() === 'android' ? 1 : 2,
    },
  }).catch(() => ({ ErrorCode: 0, Data: null, Msg: '' }))
  if (ErrorCode !== 200) return notice(Msg)
  if (!Data?.IsUpdate) return isPrompt ? notice('您当前已经是最新版本了~') : undefined
  const kind = kinds[Data.UpdateType]
  if (kind && /^https:\/\//.test(Data.DownloadUrl)) await offer(kind, Data)
}

async function offer(kind: UpdateKind, update: { OutVersion: string; AppUpdateContent: string; DownloadUrl: string }) {
  if (kind === 'silent') return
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
