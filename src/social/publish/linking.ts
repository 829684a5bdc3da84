import { ref, watch } from 'vue'
import { storage } from '@/platform/storage'
import { quietCall } from '@/shell/api/call'
import { useList } from '@/shell/api/pagedList'
import { list, paged } from '@/shell/api/record'
import { pageStack } from '@/shell/page/navigation'
import { type Page, usePage } from '@/shell/page/page'
import { NearbyShopRow } from '@/shell/parts'
import { ShownGoods } from '../video/shortVideo'

// ---- goods, shops and set meals to link to a video ----

/** The offers of a shop: goods of a mall shop, set meals of a nearby one. */
export const useOffers = (search: () => { shopId?: string; productName?: string }) =>
  useList(
    ({ pageIndex: productPageIndex, pageSize: productPageSize }) =>
      quietCall('Product/QueryShopProductList', { ...search(), productPageIndex, productPageSize }).then(
        paged(ShownGoods),
      ),
    { id: ({ ProductId }) => ProductId },
  )

interface ShopSearch {
  /** The phone's position. */
  shopLatitude?: number
  shopLongitude?: number
  shopName?: string
  isRecommended?: boolean
  /** In km; 0 for any distance. */
  distanceRange?: number
}
export const useShops = (search: () => ShopSearch) =>
  useList(page => quietCall('SelectShop/GetShopList', { ...search(), ...page }).then(paged(NearbyShopRow)), {
    id: ({ ShopId }) => ShopId,
  })

// ---- returning the choice to the publishing page ----

/** The linked goods, in the order of selection. */
export const linkedGoods = () => list(ShownGoods)(storage.get('storage_Data'))
export const linkGoods = (goods: ShownGoods[]) => storage.set('storage_Data', goods)

const PUBLISHING = 'communityPage/mine/store/myStore/uploadingVideo'
/** Shops and set meals are passed in the query of a new publishing page. */
export const linkShop = ({ navigateTo }: Page, { ShopId: shopId, ShopName: shopName }: NearbyShopRow) =>
  navigateTo(PUBLISHING, { shopId, associatedType: 1, shopName })
export const linkMeal = ({ navigateTo }: Page, { ProductId: productId, ProductName: productName }: ShownGoods) =>
  navigateTo(PUBLISHING, { productId, associatedType: 2, productName })

/** Counts the drafts that were sent. */
const sent = ref(0)
/** Closes the covered pages of a draft that is on its way, so that it can't be published twice. */
export const closeOthers = () => void sent.value++
export function closeOnceSent({ isOnTop, navigateBack }: Page) {
  watch(sent, () => isOnTop() || navigateBack())
}

/** A selection page. After a reload of the app there is no page below, and back opens `before`. */
export function useChoicePage(before = PUBLISHING) {
  const page = usePage()
  closeOnceSent(page)
  const goBack = () => (pageStack().length > 1 ? page.navigateBack() : page.redirectTo(before))
  page.onBack(() => {
    void goBack()
    return true
  })
  return { ...page, goBack }
}
