import { ref, shallowRef } from 'vue'
import { mustHave, quietCall } from '@/shell/api/call'
import { orNothing } from '@/shell/api/errors'
import { newest } from '@/shell/api/newest'
import { useLanding } from '@/shell/landing/landing'
import { usePage } from '@/shell/page/page'
import { reasonIn } from '../refusals'
import { ProductInfo, untilSale } from './goods'
import { askForReviews } from './goodsCalls'
import type { Review } from './ReviewRow.vue'

/** A product and its first reviews, reloaded on every show. `RARId` is the voucher for which goods are exchanged. */
export function useGoods(productId: string, RARId?: string) {
  const landing = useLanding()
  const { onShow, after, isOnTop } = usePage()
  const shopInfo = shallowRef<ProductInfo>()
  const isCollect = ref(false)
  const reviewsList = shallowRef<Review[]>([])
  const reviewCount = ref(0)
  /** Why the server has no such product. */
  const failure = ref('')

  async function getProduct() {
    const page = { productId, pageSize: 10, pageIndex: 1 }
    const reviews = await askForReviews(page, landing.isValidTooken, false).catch(orNothing)
    if (!reviews) return
    reviewsList.value = reviews.List
    reviewCount.value = reviews.TotalCount
  }

  const askForGoods = newest(() => {
    const own = RARId === undefined ? 'Product/QueryProductInfo' : 'Product/QueryRecommenderProductInfo'
    const url = landing.isValidTooken ? own : 'Share/ShareProduct'
    return quietCall(url, { productId, RARId }).then(ProductInfo)
  })
  const findGoods = async () => mustHave(await askForGoods(), '商品已下架')
  async function getProductInfo() {
    const goods = await findGoods().catch(reasonIn(failure))
    if (!goods) return
    failure.value = ''
    shopInfo.value = goods
    isCollect.value = goods.IsCollection
    waitForSale(goods)
  }

  let stopWaiting = () => {}
  /** Reloads the product when its flash sale begins. */
  function waitForSale(goods: ProductInfo) {
    stopWaiting()
    const wait = untilSale(goods)
    if (wait !== undefined)
      stopWaiting = after(wait, () => isOnTop() && getProductInfo().catch(() => waitForSale(goods)))
  }

  /** Adds the product to the favourites or removes it. */
  async function changeCollect() {
    const isWanted = !isCollect.value
    const url = `Product/${isWanted ? 'Add' : 'Delete'}ProductCollection`
    await quietCall(url, { productId: isWanted ? productId : [productId] })
    isCollect.value = isWanted
  }

  async function load() {
    await landing.getName()
    await Promise.all([getProductInfo(), getProduct()])
  }
  onShow(load)

  return { landing, shopInfo, isCollect, reviewsList, reviewCount, failure, load, getProductInfo, changeCollect }
}
