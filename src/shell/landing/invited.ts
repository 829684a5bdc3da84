import { isPhone } from '@/platform/runtime'
import { parsePath } from '../page/navigation'
import { paths } from '../page/paths'
import { isSignedIn } from '../session/session'
import { writeQuery } from '../text/text'

/** What the codes on invitation posters open. Each of these pages is for members. */
const posterPages = ['navPage/partner/dredge', paths.memberCards, paths.refillCards]

/** Visitors who scan such a code without the app or a login get a form, with the same inviter. */
export function addressForInvited(address: string) {
  const { path, query } = parsePath(address)
  if (isPhone || isSignedIn() || !query.PUserID || !posterPages.includes(path)) return address
  return `navPage/codePage/recommend?${writeQuery({ PUserID: query.PUserID })}`
}
