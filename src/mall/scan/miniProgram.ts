import { actsAsPhone } from '@/platform/runtime'
import { hasWechat, openMiniProgram } from '@/platform/wechat'
import { offerApp } from '@/shell/landing/landing'
import { notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'

/** Opens a WeChat mini program. */
export async function goXcx(page: Page, id: string) {
  if (!actsAsPhone) await offerApp(page)
  else if (!(await hasWechat())) notice('微信应用未安装')
  else if (page.isOnTop()) await openMiniProgram(id)
}
