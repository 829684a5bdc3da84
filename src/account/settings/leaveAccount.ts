import type { Page } from '@/shell/page/page'
import { call } from '@/shell/api/call'
import { closeSession, signOut } from '@/shell/session/login'

const asks = ({ confirmDialog }: Page, content: string) => confirmDialog({ title: '提示', content })

export async function quit(page: Page) {
  if (await asks(page, '你确定要退出账号吗')) await signOut()
}

/** Closes the account, unless the server refuses. */
export async function cancelAccount(page: Page) {
  if (!(await asks(page, '您确定要注销该账号吗'))) return
  await call('Login/Logout', {})
  await closeSession()
}
