import { watch } from 'vue'
import { storage } from '@/platform/storage'
import { call } from '@/shell/api/call'
import { useList } from '@/shell/api/pagedList'
import { list, paged } from '@/shell/api/record'
import { pageStack } from '@/shell/page/navigation'
import { usePage, type Page } from '@/shell/page/page'
import { NearbyShopRow } from '@/shell/parts/NearbyShop.vue'
import { videoDraft } from '../video/publish'
import { ShownGoods } from '../video/shortVideo'

// ---- what can be linked to a video ----

/** What a shop sells: goods of a mall shop, set meals of one nearby. */
export const useOffers = (search: () => { shopId?: string; productName?: string }) =>
  useList(
    ({ pageIndex: productPageIndex, pageSize: productPageSize }) =>
      call(
        'Product/QueryShopProductList',
        { ...search(), productPageIndex, productPageSize },
        { showLoading: false },
      ).then(paged(ShownGoods)),
    { id: ({ ProductId }) => ProductId },
  )

interface ShopSearch {
  /** Where the phone is. */
  shopLatitude?: number
  shopLongitude?: number
  shopName?: string
  isRecommended?: boolean
  /** In km; 0 for any distance. */
  distanceRange?: number
}
export const useShops = (search: () => ShopSearch) =>
  useList(
    page => call('SelectShop/GetShopList', { ...search(), ...page }, { showLoading: false }).then(paged(NearbyShopRow)),
    { id: ({ ShopId }) => ShopId },
  )

// ---- how a choice comes back ----

/** The goods that the video is to show, in their order. */
export const linkedGoods = () => list(ShownGoods)(storage.get('storage_Data'))
export const linkGoods = (goods: ShownGoods[]) => storage.set('storage_Data', goods)

const PUBLISHING = 'communityPage/mine/store/myStore/uploadingVideo'
/** A shop or a set meal goes with the address of a new publishing page. */
export const linkShop = ({ navigateTo }: Page, { ShopId: shopId, ShopName: shopName }: NearbyShopRow) =>
  navigateTo(PUBLISHING, { shopId, associatedType: 1, shopName })
export const linkMeal = ({ navigateTo }: Page, { ProductId: productId, ProductName: productName }: ShownGoods) =>
  navigateTo(PUBLISHING, { productId, associatedType: 2, productName })

/** Pages like this lie one over another. Once the video is out, the covered ones close: nobody publishes it twice. */
export function closeOncePublished({ isOnTop, navigateBack }: Page) {
  watch(videoDraft, draft => draft || isOnTop() || navigateBack())
}

/** A page on which something is chosen. After a reload nothing lies under it, and back leads to the page `before` it. */
export function useChoicePage(before = PUBLISHING) {
  const page = usePage()
  closeOncePublished(page)
  const goBack = () => (pageStack().length > 1 ? page.navigateBack() : page.redirectTo(before))
  page.onBack(() => {
    void goBack()
    return true
  })
  return { ...page, goBack }
}
