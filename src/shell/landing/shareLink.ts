import { notice } from '../dialogs'
import type { QueryInput } from '../navigation'
import { $request } from '../request'
import type { UserInformation } from '../session/login'
import { $dnsurl } from '../settings'
import { sharePath } from './sharePath'

/** The full address of a page as the signed-in user shares it; undefined when the server doesn't tell who that is. */
export async function ownShareLink(path: string, query: QueryInput) {
  const { Data, Msg } = await $request<UserInformation | null>({ url: 'User/GetUserInformation', showLoading: false })
  if (!Data) return void notice(Msg)
  return `${$dnsurl}/#/${sharePath(path, query, Data.UserPhone ?? '')}`
}
