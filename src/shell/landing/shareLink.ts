import type { QueryInput } from '../page/navigation'
import { askForUser, User } from '../session/user'
import { $dnsurl } from '../settings'
import { sharePath } from './sharePath'

/** The full address of a page as the signed-in user shares it. */
export async function ownShareLink(path: string, query: QueryInput) {
  const user = await askForUser().then(User)
  return `${$dnsurl}/#/${sharePath(path, query, user?.UserPhone ?? '')}`
}
