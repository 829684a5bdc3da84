import { PhoneError } from '@/platform/phoneError'
import { openSettings } from '@/platform/runtime'
import type { Page } from '../page/page'

const helps = {
  off: { title: '定位权限未开启', content: '请在设置中开启定位权限', settings: 'location' },
  refused: { title: '应用定位权限未开启', content: '请在应用设置中开启定位权限', settings: 'app' },
} as const

/** The phone wasn't found: says so where its settings keep it from being found, and leads to them. */
export async function offerLocationSettings({ confirmDialog }: Pick<Page, 'confirmDialog'>, error: unknown) {
  const reason = error instanceof PhoneError && error.reason
  if (reason !== 'off' && reason !== 'refused') return
  const { settings, ...question } = helps[reason]
  if (await confirmDialog({ ...question, cancelText: '暂不', confirmText: '去设置' })) await openSettings(settings)
}
