import { notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'
import { $request } from '@/shell/api/request'
import { closeSession, signOut } from '@/shell/session/login'
import { isSignedIn } from '@/shell/session/session'

const asks = ({ confirmDialog }: Page, content: string) => confirmDialog({ title: '提示', content })

export async function quit(page: Page) {
  if (await asks(page, '你确定要退出账号吗')) await signOut()
}

/** Closes the account. That is done only when the server says so. */
export async function cancelAccount(page: Page) {
  if (!(await asks(page, '您确定要注销该账号吗'))) return
  try {
    const { ErrorCode, Msg } = await $request({ url: 'Login/Logout', method: 'POST' })
    if (ErrorCode !== 200) return notice(Msg)
  } catch (error) {
    // a login that the server had ended already leaves its traces on the phone all the same
    if (isSignedIn()) throw error
  }
  await closeSession()
}
