import { complete, listOf } from '@/shell/api/answer'
import { granted, once } from '@/shell/api/once'
import { refusal } from '@/shell/api/tripRequest'
import type { Page } from '@/shell/api/pagedList'
import { askForPage } from './storeList'

/** What the store sells, for its owner. The price is in yuan. */
export interface StoreProduct {
  ProductId: string
  ProductName: string
  ImagePath: string
  PurchaseVolume: number
  TotalQuantity: number
  SalePrice: number
  /** Whether it can be put on sale, and taken down. */
  ProductAction: { Upper: boolean; Lower: boolean }
}

export function readProduct(product: StoreProduct): StoreProduct {
  const whole = complete(product, {
    texts: ['ProductName'],
    numbers: ['PurchaseVolume', 'TotalQuantity', 'SalePrice'],
  })
  // 1 or true
  const { Upper, Lower } = Object(product.ProductAction)
  return { ...whole, ProductAction: { Upper: Number(Upper) === 1, Lower: Number(Lower) === 1 } }
}

export const askForProducts = (page: Page, ProductName = '') =>
  askForPage<StoreProduct>('Shop/Product/ProductList', page, { ProductName })

const SIZE = 10

/** A product as the store has it now; undefined when it has it no more. */
async function findProduct({ ProductId, ProductName }: StoreProduct) {
  for (let pageIndex = 1; ; pageIndex++) {
    const page = granted(await askForProducts({ pageIndex, pageSize: SIZE }, ProductName))
    if (!page) throw refusal()
    const rows = listOf<StoreProduct>(page.List).map(readProduct)
    const found = rows.find(row => String(row.ProductId) === String(ProductId))
    if (found || !rows.length || !(pageIndex * SIZE < Number(page.TotalCount))) return found
  }
}

/** Puts a product on sale, or takes it down. */
export const saveProduct = (product: StoreProduct, IsShelves: boolean) =>
  once(
    { url: 'Shop/Product/SaveProduct', data: { IsShelves, ProductId: product.ProductId }, showLoading: false },
    { changed: async () => (await findProduct(product))?.ProductAction[IsShelves ? 'Lower' : 'Upper'] },
  )

export const deleteProduct = (product: StoreProduct) =>
  once(
    { url: 'Shop/Product/DeleteProduct', data: { ProductId: product.ProductId }, showLoading: false },
    { changed: async () => !(await findProduct(product)) },
  )
