import { call } from '../api/call'
import { orNothing } from '../api/errors'
import { number, optional, record } from '../api/record'
import { personal } from '../store/personal'

const Application = record({ AuditStatus: optional(number) })
const WITHOUT_STORE = 999
/** The state of a user's store: 0 in review, 1 open; 999 stands for a user without one, whom servers may refuse. */
export const askForAuditStatus = async () =>
  (await call('ApplyShop/GetApplyShop').then(Application).catch(orNothing))?.AuditStatus ?? WITHOUT_STORE

/** Money of a store goes to its owner's accounts, so he passes a security check before he binds another one. */
export const needsSafetyCheck = (AuditStatus: number) => AuditStatus === 0 || AuditStatus === 1

const passed = personal(() => false)
export const passSafetyCheck = () => void (passed.value = true)
/** Has the user come straight from the check? Counts for one binding page. */
export function takeSafetyPass() {
  const had = passed.value
  passed.value = false
  return had
}
