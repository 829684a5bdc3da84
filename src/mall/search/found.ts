import { call } from '@/shell/api/call'
import { list, number, type Read, record } from '@/shell/api/record'
import { nearbyShopFields } from '@/shell/parts'

/** `classId`: what is searched for. */
export const GOODS = 1
export const SHOPS = 2

/** The number of matches of one kind. */
const ClassCount = record({ ClassId: number, CountInt: number })

/** The kind that the results open with: the first one with matches. */
export async function firstClass(keyWord: string) {
  const counts = await call('HomePageAdvert/SearchClassCount', { keyWord })
    .then(list(ClassCount))
    .catch(() => [])
  return counts.find(({ ClassId, CountInt }) => ClassId !== 0 && CountInt > 0)?.ClassId ?? GOODS
}

/** A shop among the results. A mall shop has only a name and a picture. */
export const FoundShop = record({ ...nearbyShopFields, ShopType: number })
export type FoundShop = Read<typeof FoundShop>
