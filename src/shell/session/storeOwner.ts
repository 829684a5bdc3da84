import { $request } from '../api/request'

/** The state of a user's store: 0 in review, 1 open; 999 stands for a user without one. */
export async function auditStatus(): Promise<number> {
  const { Data } = await $request({ url: 'ApplyShop/GetApplyShop' })
  return Number(Data?.AuditStatus ?? 999)
}

/** Money of a store goes to its owner's accounts, so he passes a security check before he binds another one. */
export const needsSafetyCheck = (AuditStatus: number) => AuditStatus === 0 || AuditStatus === 1

let passed = false
export const passSafetyCheck = () => void (passed = true)
/** Has the user come straight from the check? Counts for one binding page. */
export function takeSafetyPass() {
  const had = passed
  passed = false
  return had
}
