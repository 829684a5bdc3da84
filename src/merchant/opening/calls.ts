import { listOf } from '@/shell/api/answer'
import { granted } from '@/shell/api/once'
import { $request } from '@/shell/api/request'
import { NONE, readApplication, type Category, type StoreApplication } from './application'
import { readIdentity, type Identity } from './identity'

/** Who the user has said he is; nothing when he hasn't yet. */
export async function askForIdentity(showLoading?: boolean) {
  const answer = await $request<Identity | null>({ url: 'ApplyShop/GetIDCardRealNameInfo', showLoading })
  const stored = granted(answer)
  return stored ? readIdentity(stored) : undefined
}

/** The user's application; nothing when he has never applied. */
export async function askForApplication() {
  const stored = granted(await $request<StoreApplication | null>({ url: 'ApplyShop/GetApplyShop' }))
  return stored && Number(stored.AuditStatus ?? NONE) !== NONE ? readApplication(stored) : undefined
}

/** Where his application stands; nothing when the server doesn't tell. */
export async function askForState(showLoading?: boolean) {
  const answer = await $request<{ AuditStatus?: number | null } | null>({
    url: 'ApplyShop/GetAuditState',
    showLoading,
  })
  const state = granted(answer)?.AuditStatus ?? undefined
  return state === undefined ? undefined : Number(state)
}

export async function askForCategories(CategoryType: number) {
  const answer = await $request({ url: 'ApplyShop/GetShopCategoryTypeList', data: { CategoryType } })
  return listOf<Category>(granted(answer)).filter(({ CategoryName }) => CategoryName)
}
