import { isSame } from '@/shell/api/record'
import { callOnce } from '@/shell/api/once'
import { specText, type ProductInfo, type Spec } from '../goods/goods'
import { askForCart } from './askForCart'

const rowsInCart = async () =>
  (await askForCart(false))?.ProductCartResult.flatMap(group => group.ProductCartList) ?? []

/** Adds goods to the cart. A spec has one row there, so more pieces of it only change the quantity. */
export const addToCart = ({ ProductId: productId, ShopId: shopId }: ProductInfo, spec: Spec, quantity: number) =>
  callOnce(
    'CartProduct/AddCartProduct',
    { productId, productSpecs: specText(spec), productSpecsId: spec.ProductSpecsId, quantity, shopId },
    {
      intent: spec.ProductSpecsId,
      showLoading: false,
      added: async isNew =>
        (await rowsInCart()).find(
          row => isSame(row.ProductSpecsId, spec.ProductSpecsId) && isNew(`${row.CartId} ${row.Quantity}`),
        ),
      name: found => `购物车中：${found.ProductName} ${found.ProductSpecs} ×${found.Quantity}`,
    },
  )
