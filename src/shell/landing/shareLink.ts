import { notice } from '../dialogs'
import type { QueryInput } from '../navigation'
import { $request } from '../request'
import type { UserInformation } from '../session/login'
import { $dnsurl } from '../settings'

/** The address of a page in the web build, which also names who shared it. */
export function shareLink(path: string, query: QueryInput, phone: string) {
  const texts = Object.entries(query).map(([name, value]) => [name, String(value ?? '')])
  return `${$dnsurl}/#/${path}?${new URLSearchParams([...texts, ['fromShare', '1'], ['phoneShare', btoa(phone)]])}`
}

/** The same in the name of the signed-in user; undefined when the server doesn't tell who that is. */
export async function ownShareLink(path: string, query: QueryInput) {
  const { Data, Msg } = await $request<UserInformation | null>({ url: 'User/GetUserInformation', showLoading: false })
  if (!Data) return void notice(Msg)
  return shareLink(path, query, Data.UserPhone ?? '')
}
