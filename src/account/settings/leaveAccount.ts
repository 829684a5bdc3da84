import { notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'
import { $request } from '@/shell/api/request'
import { closeSession } from '@/shell/session/login'
import { isSignedIn } from '@/shell/session/session'

/** Ends the login on the server and on this phone, once the user has confirmed. */
export async function leaveAccount({ confirmDialog }: Page, question: string) {
  if (!(await confirmDialog({ title: '提示', content: question }))) return
  try {
    const { ErrorCode, Msg } = await $request({ url: 'Login/Logout', method: 'POST' })
    if (ErrorCode !== 200) return notice(Msg)
  } catch (error) {
    // a login that the server had ended already leaves its traces on the phone all the same
    if (isSignedIn()) throw error
  }
  await closeSession()
}
