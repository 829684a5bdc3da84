import { isInstalled } from '@/platform/runtime'
import { openMiniProgram } from '@/platform/share'
import { notice } from '@/shell/dialogs'
import type { Page } from '@/shell/page'

/** Opens a WeChat mini program. */
export async function goXcx({ isOnTop }: Page, id: string) {
  if (!(await isInstalled('wechat'))) notice('微信应用未安装')
  else if (isOnTop()) await openMiniProgram(id)
}
