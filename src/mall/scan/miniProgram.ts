import { isInstalled } from '@/platform/runtime'
import { openMiniProgram } from '@/platform/share'
import { notice } from '@/shell/dialogs'

/** Opens a WeChat mini program. */
export async function goXcx(id: string) {
  if (await isInstalled('wechat')) await openMiniProgram(id)
  else notice('微信应用未安装')
}
