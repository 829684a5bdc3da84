import { mustHave } from '../api/call'
import { Failed, Refused } from '../api/errors'
import { afterRefusal } from '../api/refused'
import { notice } from '../page/dialogs'
import { topPage } from '../page/navigation'
import type { Page } from '../page/page'
import { endRiderLogin, riderLoginPath } from '../session/session'
import { theRider, tripLogins } from './riderLogin'
import { Rider, riderId, useTrips } from './riderSession'
import { tripCall } from './tripCall'

/** The reasons of a server that doesn't know the rider. */
const UNKNOWN = /查询不到用户|虚拟id未绑定/
/** Loads the rider's current record, such as his balances. */
export async function refreshRider(lost?: string) {
  const page = topPage.value
  const { id } = await theRider()
  const sent = await tripCall('/MemberUser/getUserById', { id }, { lost, refused: lost }).catch(
    afterRefusal(reason => {
      if (UNKNOWN.test(reason) && topPage.value === page) void endRiderLogin()
    }),
  )
  const rider = mustHave(Rider(sent), lost || '出错啦')
  useTrips().commitUser(sent)
  return rider
}

/** Whether the rider belongs to a group. Asks the server, since he may have joined one just now. */
export async function checkGroup() {
  const trips = useTrips()
  const { id } = await theRider()
  try {
    await tripCall('/MemberGroup/whether', { userid: id }, { isFinal: true })
    trips.commitGroup(true)
  } catch (error) {
    if (!(error instanceof Failed)) throw error
    // the server refuses when he doesn't; without an answer he is what he was
    if (error instanceof Refused) trips.commitGroup(false)
  }
  return !!trips.groupState
}

/** The server finds a group by the id of a rider who has joined one since he signed in: he is somebody else there now. */
const isMember = () =>
  tripCall('/MemberGroup/selectByVirtualId', { virtualId: riderId() }, { isFinal: true }).then(
    () => true,
    () => false,
  )

/**
 * Signs such a rider in as that and loads the page again, or leads him to the login page where that doesn't help. Resolves
 * with whether it does: what the server says of his devices until then isn't his.
 */
export async function signInAsMember({ loadAgain, redirectTo }: Page) {
  if (!(await isMember())) return false
  // without an answer he goes on as he is
  const stays = await tripLogins(true).then(isMember, () => undefined)
  if (stays === undefined) return false
  if (stays) {
    notice('身份已过期，请重新登陆')
    await redirectTo(riderLoginPath())
  } else void loadAgain()
  return true
}
