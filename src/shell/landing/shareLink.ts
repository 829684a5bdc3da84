import { notice } from '../page/dialogs'
import type { QueryInput } from '../page/navigation'
import { $request } from '../api/request'
import type { UserInformation } from '../session/login'
import { $dnsurl } from '../settings'
import { sharePath } from './sharePath'

/** The full address of a page as the signed-in user shares it; undefined when the server doesn't tell who that is. */
export async function ownShareLink(path: string, query: QueryInput) {
  const { Data, Msg } = await $request<UserInformation | null>({ url: 'User/GetUserInformation', showLoading: false })
  if (!Data) return void notice(Msg)
  return `${$dnsurl}/#/${sharePath(path, query, Data.UserPhone ?? '')}`
}
