/*
 * Lets store owners search their products, put them on sale, take them down and delete them. The
 * shelf keeps the state; this module limits each action to products of the user's own shops.
 */
import { type Controller, paged, refuse, signedIn, type SignedInCall } from '../core/call.ts'
import type { Goods, Spec } from '../mall/catalogue.ts'
import { discard, isOnSale, productsOf, shelve } from '../mall/shelf.ts'
import { shopsOf } from './shops.ts'

/**
 * Includes products that were taken down, or the owner couldn't find them to put them back on
 * sale.
 */
const ownProducts = ({ user }: SignedInCall) => productsOf(shopsOf(user))
const productIn = (call: SignedInCall) =>
  ownProducts(call).find(({ ProductId }) => ProductId === call.text('ProductId')) ?? refuse('商品不存在或已删除')

/**
 * Stock set aside for an activity counts as stock too: 5 + 3 gives 8.
 */
const pieces = ({ StockAmount, ActivityStockAmount }: Spec) => StockAmount + ActivityStockAmount

function productRow(item: Goods) {
  // The price shown is that of the first spec, so a product needs at least one.
  const { ProductId, ProductName, pictures, sold, specs } = item
  return {
    ProductId,
    ProductName,
    ImagePath: pictures[0],
    PurchaseVolume: sold,
    TotalQuantity: specs.reduce((sum, spec) => sum + pieces(spec), 0),
    SalePrice: specs[0].Price,
    ProductAction: { Upper: !isOnSale(item), Lower: isOnSale(item) },
  }
}

/** The products of a store, for its owner. */
export const products: Controller = {
  'Shop/Product/ProductList': signedIn(call => {
    // An empty name matches all products.
    const name = call.text('ProductName').toLowerCase()
    const found = ownProducts(call).filter(({ ProductName }) => ProductName.toLowerCase().includes(name))
    const { List, TotalCount } = paged(found, call)
    return { Page: { List: List.map(productRow), TotalCount } }
  }),
  'Shop/Product/SaveProduct': signedIn(call => shelve(productIn(call), call.flag('IsShelves'))),
  'Shop/Product/DeleteProduct': signedIn(call => discard(productIn(call))),
}
