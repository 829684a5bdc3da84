import { call } from '@/shell/api/call'
import { Refused } from '@/shell/api/errors'
import { list, number, optional, record } from '@/shell/api/record'
import { Category, NONE, StoreApplication } from './application'
import { Identity } from './identity'

const Audit = record({ AuditStatus: optional(number) })
/** The state of the user's application; undefined when the server doesn't tell. */
export const askForState = async (showLoading?: boolean) =>
  (await call('ApplyShop/GetAuditState', undefined, { showLoading }).then(Audit))?.AuditStatus

/** A server may refuse to look up what a new applicant doesn't have yet. Only he can do without it. */
async function unlessNew(error: unknown): Promise<undefined> {
  if (!(error instanceof Refused) || (await askForState(false)) !== NONE) throw error
}

/** The user's identity as the server has it; undefined before the first real-name check. */
export const askForIdentity = (showLoading?: boolean) =>
  call('ApplyShop/GetIDCardRealNameInfo', undefined, { showLoading }).then(Identity, unlessNew)

/** The user's application; undefined without one. */
export async function askForApplication() {
  const stored = await call('ApplyShop/GetApplyShop').then(StoreApplication, unlessNew)
  return stored?.AuditStatus === NONE ? undefined : stored
}

export async function askForCategories(CategoryType: number) {
  const data = await call('ApplyShop/GetShopCategoryTypeList', { CategoryType }, { method: 'GET' })
  return list(Category)(data).filter(({ CategoryName }) => CategoryName)
}
