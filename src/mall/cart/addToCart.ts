import { callOnce } from '@/shell/api/once'
import { paths } from '@/shell/page/paths'
import { type ProductInfo, type Spec, specText } from '../goods/goods'

/** Adds goods to the cart. */
export const addToCart = ({ ProductId: productId, ShopId: shopId }: ProductInfo, spec: Spec, quantity: number) =>
  callOnce(
    'CartProduct/AddCartProduct',
    { productId, productSpecs: specText(spec), productSpecsId: spec.ProductSpecsId, quantity, shopId },
    // other goods can be added without a question
    { intent: spec.ProductSpecsId, showLoading: false, records: { name: '购物车', path: paths.cart } },
  )
