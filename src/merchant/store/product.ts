import { quietCall } from '@/shell/api/call'
import { callOnce } from '@/shell/api/once'
import type { Paging } from '@/shell/api/pagedList'
import { flag, id, isSame, list, number, optional, type Read, record, text } from '@/shell/api/record'
import { askForPage } from './storeList'

const Actions = record({ Upper: flag, Lower: flag })
/** A product as its store's owner sees it. The price is in yuan. */
const StoreProduct = record({
  ProductId: id,
  ProductName: text,
  ImagePath: text,
  PurchaseVolume: number,
  TotalQuantity: number,
  SalePrice: number,
  /** Whether it can be put on sale, and taken down. */
  ProductAction: sent => Actions(Object(sent))!,
})
export type StoreProduct = Read<typeof StoreProduct>

const PRODUCTS = 'Shop/Product/ProductList'
export const askForProducts = (page: Paging) => askForPage(StoreProduct, PRODUCTS, page, { ProductName: '' })

/** Puts a product on sale, or takes it down. */
export const saveProduct = (ProductId: StoreProduct['ProductId'], IsShelves: boolean) =>
  quietCall('Shop/Product/SaveProduct', { IsShelves, ProductId })

const Products = record({ Page: record({ List: optional(list(StoreProduct)), TotalCount: number }) })
/** Whether the server lists all products of that name without this one. */
async function isDeleted({ ProductId, ProductName }: StoreProduct) {
  const data = { PageIndex: 1, PageSize: 100, ProductName }
  const { List, TotalCount = 0 } = (await quietCall(PRODUCTS, data).then(Products))?.Page ?? {}
  return List && List.length >= TotalCount && !List.some(row => isSame(row.ProductId, ProductId))
}

export const deleteProduct = (product: StoreProduct) =>
  callOnce(
    'Shop/Product/DeleteProduct',
    { ProductId: product.ProductId },
    { showLoading: false, changed: () => isDeleted(product) },
  )
