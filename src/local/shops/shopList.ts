import type { Point } from '@/platform/location'
import type { NearbyShopRow } from '@/shell/parts/NearbyShop.vue'
import { usePagedList } from '@/shell/api/pagedList'
import { $request } from '@/shell/api/request'

interface Question {
  /** Where the distances count from; without it they are unknown. */
  point?: Point
  shopName?: string
  categoryId?: string
  isRecommended?: boolean
}

/** Shops nearby in the server's order. All pages of a list are asked by what it was when it began. */
export function useShopList({ showLoading = true } = {}) {
  let question: Question = {}
  const list = usePagedList<NearbyShopRow>(
    ({ pageIndex, pageSize }) => {
      const { point, shopName = '', categoryId, isRecommended = false } = question
      return $request({
        url: 'SelectShop/GetShopList',
        method: 'POST',
        data: {
          pageIndex,
          pageSize,
          shopName,
          categoryId,
          isRecommended,
          distanceRange: 0,
          shopLongitude: point?.longitude ?? 0,
          shopLatitude: point?.latitude ?? 0,
        },
        showLoading,
      })
    },
    { id: row => row.ShopId },
  )
  return Object.assign(list, {
    /** Begins another list. */
    ask(wanted: Question) {
      question = wanted
      return list.reload(true)
    },
  })
}
