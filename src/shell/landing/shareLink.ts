import type { QueryInput } from '../page/navigation'
import { askForUser, User } from '../session/user'
import { $dnsurl } from '../settings'
import { sharePath } from './sharePath'

/** The full address of a page as the signed-in user shares it; undefined when the server doesn't tell who that is. */
export async function ownShareLink(path: string, query: QueryInput) {
  const user = await askForUser().then(User)
  return user && `${$dnsurl}/#/${sharePath(path, query, user.UserPhone)}`
}
