import { callOnce } from '@/shell/api/once'
import type { Paging } from '@/shell/api/pagedList'
import { flag, id, isSame, number, record, text, type Read } from '@/shell/api/record'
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

export const askForProducts = (page: Paging, ProductName = '') =>
  askForPage(StoreProduct, 'Shop/Product/ProductList', page, { ProductName })

const SIZE = 10

/** The product as the server has it now; undefined when it is deleted. */
async function findProduct({ ProductId, ProductName }: StoreProduct) {
  for (let pageIndex = 1; ; pageIndex++) {
    const { List, TotalCount } = await askForProducts({ pageIndex, pageSize: SIZE }, ProductName)
    const found = List.find(row => isSame(row.ProductId, ProductId))
    if (found || !List.length || pageIndex * SIZE >= TotalCount) return found
  }
}

/** Puts a product on sale, or takes it down. */
export const saveProduct = (product: StoreProduct, IsShelves: boolean) =>
  callOnce(
    'Shop/Product/SaveProduct',
    { IsShelves, ProductId: product.ProductId },
    {
      showLoading: false,
      changed: async () => (await findProduct(product))?.ProductAction[IsShelves ? 'Lower' : 'Upper'],
    },
  )

export const deleteProduct = (product: StoreProduct) =>
  callOnce(
    'Shop/Product/DeleteProduct',
    { ProductId: product.ProductId },
    { showLoading: false, changed: async () => !(await findProduct(product)) },
  )
