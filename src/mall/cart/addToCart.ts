import { callOnce } from '@/shell/api/once'
import { call } from '@/shell/api/call'
import { id, list, number, record, text } from '@/shell/api/record'
import { specText, type ProductInfo, type Spec } from '../goods/goods'

const Row = record({ CartId: id, ProductSpecsId: id, ProductName: text, ProductSpecs: text, Quantity: number })
const Group = record({ ProductCartList: list(Row) })
const Cart = record({ ProductList: record({ ProductCartResult: list(Group) }) })

async function rowsInCart() {
  const cart = await call('CartProduct/GetCartProductList', {}, { showLoading: false }).then(Cart)
  return cart?.ProductList?.ProductCartResult.flatMap(group => group.ProductCartList) ?? []
}

/** Puts goods into the cart. There a spec has one row, so that more pieces of it show in its quantity alone. */
export const addToCart = ({ ProductId: productId, ShopId: shopId }: ProductInfo, spec: Spec, quantity: number) =>
  callOnce(
    'CartProduct/AddCartProduct',
    { productId, productSpecs: specText(spec), productSpecsId: spec.ProductSpecsId, quantity, shopId },
    {
      intent: spec.ProductSpecsId,
      showLoading: false,
      added: async isNew =>
        (await rowsInCart()).find(
          row => String(row.ProductSpecsId) === String(spec.ProductSpecsId) && isNew(`${row.CartId} ${row.Quantity}`),
        ),
      name: found => `购物车中：${found.ProductName} ${found.ProductSpecs} ×${found.Quantity}`,
    },
  )
