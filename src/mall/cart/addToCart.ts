import { inDoubt, quietCall } from '@/shell/api/call'
import { type ProductInfo, type Spec, specText } from '../goods/goods'

/** Adds goods to the cart. */
export const addToCart = ({ ProductId: productId, ShopId: shopId }: ProductInfo, spec: Spec, quantity: number) =>
  quietCall('CartProduct/AddCartProduct', {
    productId,
    productSpecs: specText(spec),
    productSpecsId: spec.ProductSpecsId,
    quantity,
    shopId,
  }).catch(inDoubt('没有收到结果，可能已经加入购物车'))
