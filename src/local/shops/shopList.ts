import type { Point } from '@/platform/location'
import { call } from '@/shell/api/call'
import { useList } from '@/shell/api/pagedList'
import { paged } from '@/shell/api/record'
import { NearbyShopRow } from '@/shell/parts'

interface Search {
  /** Where the distances count from; without it they are unknown. */
  point?: Point
  shopName?: string
  categoryId?: string
  isRecommended?: boolean
}

/** Shops nearby in the server's order. `search` starts another list, and later pages belong to the same search. */
export function useShopList({ showLoading = true } = {}) {
  let current: Search = {}
  const list = useList(
    page => {
      const { point, shopName = '', categoryId, isRecommended = false } = current
      return call(
        'SelectShop/GetShopList',
        {
          ...page,
          shopName,
          categoryId,
          isRecommended,
          distanceRange: 0,
          shopLongitude: point?.longitude ?? 0,
          shopLatitude: point?.latitude ?? 0,
        },
        { showLoading },
      ).then(paged(NearbyShopRow))
    },
    { id: row => row.ShopId },
  )
  return Object.assign(list, {
    search(wanted: Search) {
      current = wanted
      return list.reload(true)
    },
  })
}
