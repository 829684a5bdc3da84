import { flag, id, list, number, type Read, record, text } from '@/shell/api/record'
import { cents } from '@/shell/text/money'
import type { Spec } from '../goods/goods'
import { FLASH_SALE, MEMBER_BARGAIN, PLATFORM_ACTIVITY, RUNNING, SPECIAL_PRICE } from '../goods/goodsRow'

/** A product in the cart. Prices are in yuan. */
export const CartProduct = record({
  CartId: id,
  ProductId: id,
  ProductSpecsId: id,
  ProductSpecs: text,
  ProductName: text,
  ImagePath: text,
  Quantity: number,
  /** The fewest pieces that are sold, counted over all rows of the product. */
  PurchaseNumber: number,
  /** Can no longer be bought. */
  IsInvalid: flag,
  PreSaleTime: text,
  ActiveProductType: number,
  PromotionStatus: number,
  Price: number,
  MemberPrice: number,
  ActivityPrice: number,
})
type CartProduct = Read<typeof CartProduct>

/** What decides which of its prices a product has. */
type Priced = Pick<CartProduct, 'ActiveProductType' | 'PromotionStatus' | 'Price' | 'MemberPrice' | 'ActivityPrice'>

/** The products of one shop in the cart. */
export const ShopCart = record({
  ShopId: id,
  ShopName: text,
  ShopPortraitImageUrl: text,
  ProductCartList: list(CartProduct),
})
type ShopCart = Read<typeof ShopCart>

/** A row while the cart is open. `Quantity` is what its box shows, `Quantitys` what the server last accepted. */
export interface CartRow extends CartProduct {
  checked: boolean
  Quantitys: number
  /** Can't be selected now. */
  isInvalid: boolean
  /** Its number box is open, and the user types into it. */
  isShow: boolean
  isTyping: boolean
  min: number
  max: number
}

export interface CartGroup extends Omit<ShopCart, 'ProductCartList'> {
  checked: boolean
  isInvalid: boolean
  ProductCartList: CartRow[]
}

const MOST = 999

/** Adds the selection to a newly loaded cart. While it is managed every row can be selected. */
export const openCart = (groups: ShopCart[], isManaging: boolean): CartGroup[] =>
  groups.map(group => {
    const rows = group.ProductCartList
    const places = new Map(rows.map((row, place) => [row.ProductId, place]))
    const repeated = new Set(rows.filter((row, place) => places.get(row.ProductId) !== place).map(row => row.ProductId))
    return {
      ...group,
      checked: false,
      isInvalid: !isManaging && rows.every(row => row.IsInvalid),
      ProductCartList: rows.map(row => ({
        ...row,
        checked: false,
        Quantitys: row.Quantity,
        isInvalid: !isManaging && row.IsInvalid,
        isShow: false,
        isTyping: false,
        min: (!repeated.has(row.ProductId) && row.PurchaseNumber) || 1,
        max: MOST,
      })),
    }
  })

/** While the cart is managed every row can be selected. Afterwards only rows that can be bought stay selected. */
export function setManaging(groups: CartGroup[], isManaging: boolean) {
  const set = (mark: { isInvalid: boolean; checked: boolean }, isGone: boolean) => {
    mark.isInvalid = !isManaging && isGone
    mark.checked &&= !mark.isInvalid
  }
  for (const group of groups) {
    for (const row of group.ProductCartList) set(row, row.IsInvalid)
    set(
      group,
      group.ProductCartList.every(row => row.IsInvalid),
    )
    // invalid rows could not be selected before
    if (isManaging) group.checked = group.ProductCartList.every(row => row.checked)
  }
}

export function markRow(group: CartGroup, row: CartRow) {
  if (row.isInvalid) return
  row.checked = !row.checked
  group.checked = group.ProductCartList.every(row => row.checked)
}

export function markGroup(group: CartGroup, checked = !group.checked) {
  group.checked = checked && !group.isInvalid
  for (const row of group.ProductCartList) row.checked = group.checked && !row.isInvalid
}

export const isAllMarked = (groups: CartGroup[]) =>
  groups.length > 0 && groups.every(group => group.checked || group.isInvalid)

export const rowsOf = <Row>(groups: { ProductCartList: Row[] }[]) => groups.flatMap(group => group.ProductCartList)
export const selectedRows = (groups: CartGroup[]) => rowsOf(groups).filter(row => row.checked)

/** Whether a promotion is running that isn't only for members. */
const isPromoted = ({ ActiveProductType, PromotionStatus }: Priced) =>
  PromotionStatus === RUNNING && [FLASH_SALE, SPECIAL_PRICE, PLATFORM_ACTIVITY].includes(ActiveProductType)

/** The price of one piece for this user, in cents. */
export function unitPrice(row: Priced, isMember: boolean) {
  const hasActivity = row.ActiveProductType === MEMBER_BARGAIN ? isMember : isPromoted(row)
  return cents(hasActivity ? row.ActivityPrice : isMember ? row.MemberPrice : row.Price)
}

/** The sum of some rows in cents, less the platform's discount unless that would leave nothing. */
export function totalOf(rows: CartRow[], isMember: boolean, discount: number) {
  const sum = rows.reduce((sum, row) => sum + unitPrice(row, isMember) * row.Quantitys, 0)
  return sum > discount ? sum - discount : sum
}

/** The notice when the selection has fewer pieces of a product than its smallest purchase, or ''. */
export function tooFew(groups: CartGroup[]) {
  const short = groups.flatMap(({ ProductCartList }) => {
    const selected = ProductCartList.filter(row => row.checked)
    return selected.filter(({ ProductId, PurchaseNumber }) => {
      const same = selected.filter(row => row.ProductId === ProductId)
      return same.reduce((sum, row) => sum + row.Quantity, 0) < PurchaseNumber
    })
  })
  const last = short.at(-1)
  return last ? `${last.ProductName}起购数量为${last.PurchaseNumber}件` : ''
}

interface PriceLine {
  price: number
  label: string
  /** The list price beside it: struck through, followed by "原价", or both. */
  isStruck: boolean
  hasWord: boolean
}
const line = (price: number, label: string, isStruck = false, hasWord = true): PriceLine => ({
  price,
  label,
  isStruck,
  hasWord,
})

export const typeTag = (type: number) => ['', '限时', '爆款', '特价', '活动'][type] ?? ''

/** The prices in a row of the cart, the same for members and others. */
export function rowPrice({ ActiveProductType: type, PromotionStatus, ActivityPrice, MemberPrice }: Priced) {
  if (type === FLASH_SALE && PromotionStatus === RUNNING) return line(ActivityPrice, '', true, false)
  if (type === MEMBER_BARGAIN) return line(ActivityPrice, '会员惊爆价')
  if (type === SPECIAL_PRICE) return line(ActivityPrice, '')
  if (type === PLATFORM_ACTIVITY) return line(ActivityPrice, '活动')
  return line(MemberPrice, '会员价')
}

/** The prices of a spec that a row may change to. */
export function specPrice(row: Priced, spec: Spec) {
  const type = row.ActiveProductType
  const hasActivity = type === MEMBER_BARGAIN || isPromoted(row)
  if (!hasActivity || !spec.ActivityPrice) return line(spec.MemberPrice, '会员价')
  const isStruck = type === FLASH_SALE || type === MEMBER_BARGAIN
  return line(spec.ActivityPrice, type === SPECIAL_PRICE ? '特价' : '活动价', isStruck)
}

/** Pieces of a spec that a row can change to. */
export function specStock({ ActiveProductType: type, PromotionStatus }: Priced, spec: Spec) {
  const hasOwnStock = type === MEMBER_BARGAIN || (type === FLASH_SALE && PromotionStatus === RUNNING)
  return hasOwnStock && spec.ActivityPrice ? spec.ActivityStockAmount : spec.StockAmount
}
