import { openMiniProgram } from '@/platform/share'
import { hasWechat } from '@/platform/wechat'
import { notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'

/** Opens a WeChat mini program. */
export async function goXcx({ isOnTop }: Page, id: string) {
  if (!(await hasWechat())) notice('微信应用未安装')
  else if (isOnTop()) await openMiniProgram(id)
}
