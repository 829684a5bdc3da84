import { ref, shallowRef } from 'vue'
import { listOf } from '@/shell/api/answer'
import { useLanding } from '@/shell/landing/landing'
import { newest } from '@/shell/api/newest'
import { once } from '@/shell/api/once'
import { usePage } from '@/shell/page/page'
import { $request } from '@/shell/api/request'
import { readGoods, untilSale, type ProductInfo } from './goods'
import type { Review } from './ReviewRow.vue'

/** A product and its first reviews, read again whenever the page is shown. `RARId` names the gift bag it comes from. */
export function useGoods(productId: string, RARId?: string) {
  const landing = useLanding()
  const { onShow, after, isOnTop, loadPart } = usePage()
  const shopInfo = shallowRef<ProductInfo>()
  const isCollect = ref(false)
  const reviewsList = shallowRef<Review[]>([])
  const reviewCount = ref(0)
  /** Why the server has no such product. */
  const failure = ref('')

  async function getProduct() {
    const { Data } = await $request<{ List: Review[]; TotalCount: number } | null>({
      url: `${landing.isValidTooken ? 'ProductReviews' : 'Share'}/GetProductReviewsList`,
      method: 'POST',
      data: { productId, pageSize: 10, pageIndex: 1 },
      showLoading: false,
    })
    if (!Data) return
    reviewsList.value = listOf(Data.List)
    reviewCount.value = Number(Data.TotalCount) || 0
  }

  const askForGoods = newest(() => {
    const own = RARId === undefined ? 'Product/QueryProductInfo' : 'Product/QueryRecommenderProductInfo'
    return $request<ProductInfo | null>({
      url: landing.isValidTooken ? own : 'Share/ShareProduct',
      method: 'POST',
      data: { productId, RARId },
      showLoading: false,
    })
  })
  async function getProductInfo() {
    const { Data, Msg } = await askForGoods()
    failure.value = Data ? '' : Msg || '商品已下架'
    if (!Data) return
    shopInfo.value = readGoods(Data)
    isCollect.value = !!Data.IsCollection
    waitForSale(shopInfo.value)
  }

  let stopWaiting = () => {}
  /** Whoever waits here for a flash sale sees it begin. */
  function waitForSale(goods: ProductInfo) {
    stopWaiting()
    const wait = untilSale(goods)
    if (wait !== undefined) stopWaiting = after(wait, () => isOnTop() && loadPart(getProductInfo))
  }

  /** Puts the product among the favourites or takes it out. False when the server refuses. */
  async function changeCollect() {
    const isWanted = !isCollect.value
    const url = `Product/${isWanted ? 'Add' : 'Delete'}ProductCollection`
    const data = { productId: isWanted ? productId : [productId] }
    async function changed() {
      await getProductInfo()
      return isCollect.value === isWanted
    }
    const { ErrorCode } = await once({ url, data, showLoading: false }, { changed })
    if (ErrorCode === 200) isCollect.value = isWanted
    return ErrorCode === 200
  }

  async function load() {
    await landing.getName()
    await Promise.all([getProductInfo(), getProduct()])
  }
  onShow(load)

  return { landing, shopInfo, isCollect, reviewsList, reviewCount, failure, load, getProductInfo, changeCollect }
}
