/** A product as the lists show it. Prices are in yuan. */
export interface GoodsRow {
  ProductId: string
  /** 1 a mall shop, 2 a shop nearby; lists of the mall alone leave it out. */
  ShopType?: number
  ImagePath: string
  ProductName: string
  /** 0 none, 1 flash sale, 2 member bargain, 3 special price, 4 platform activity. */
  ActiveProductType: number
  ActivityPrice: number
  MemberPrice: number
  Price: number
}
