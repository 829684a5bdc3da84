import { ref, shallowRef } from 'vue'
import { useLanding } from '@/shell/landing/landing'
import { usePage } from '@/shell/page'
import { $request } from '@/shell/request'
import type { ProductInfo } from './goods'
import type { Review } from './ReviewRow.vue'

/** A product and its first reviews, read again whenever the page is shown. `RARId` names the gift bag it comes from. */
export function useGoods(productId: string, RARId?: string) {
  const landing = useLanding()
  const shopInfo = shallowRef<ProductInfo>()
  const isCollect = ref(false)
  const reviewsList = shallowRef<Review[]>([])
  const reviewCount = ref(0)
  /** Why there is nothing to show; '' when no answer came. */
  const failure = ref<string>()

  async function getProduct() {
    const { Data } = await $request<{ List: Review[]; TotalCount: number } | null>({
      url: `${landing.isValidTooken ? 'ProductReviews' : 'Share'}/GetProductReviewsList`,
      method: 'POST',
      data: { productId, pageSize: 10, pageIndex: 1 },
      showLoading: false,
    })
    if (!Data) return
    reviewsList.value = Data.List
    reviewCount.value = Data.TotalCount
  }

  async function getProductInfo() {
    const own = RARId === undefined ? 'Product/QueryProductInfo' : 'Product/QueryRecommenderProductInfo'
    const { Data, Msg } = await $request<ProductInfo | null>({
      url: landing.isValidTooken ? own : 'Share/ShareProduct',
      method: 'POST',
      data: { productId, RARId },
      showLoading: false,
    })
    if (!Data) return void (failure.value = Msg)
    shopInfo.value = Data
    isCollect.value = Data.IsCollection
  }

  async function load() {
    failure.value = undefined
    try {
      await landing.getName()
      void getProduct()
      await getProductInfo()
    } catch (error) {
      failure.value = ''
      throw error
    }
  }
  usePage().onShow(load)

  return { landing, shopInfo, isCollect, reviewsList, reviewCount, failure, load, getProductInfo }
}
