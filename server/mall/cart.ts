import { cents, yuan } from '../../src/shell/text/money.ts'
import { type Account, perUser } from '../core/accounts.ts'
import { type Controller, refuse, signedIn } from '../core/call.ts'
import {
  findGoods,
  findShop,
  findSpec,
  type Goods,
  goods,
  paysActivityPrice,
  promotion,
  type Spec,
  specText,
  stockOf,
} from './catalogue.ts'
import { boughtBy } from './orderModel.ts'

/** Pieces of one spec in a cart or an order. */
export interface WantedGoods {
  item: Goods
  spec: Spec
  quantity: number
}

interface CartRow extends WantedGoods {
  CartId: string
}

const carts = perUser((): CartRow[] => [])
let rows = 0

const findRow = (account: Account, id: string) =>
  carts(account).find(row => row.CartId === id) ?? refuse('购物车商品已变更，请刷新后重试')

/** The rows with these ids, in the order of the cart. Refuses when one is missing. */
export function cartRows(account: Account, ids: string[]): WantedGoods[] {
  for (const id of ids) findRow(account, id)
  return carts(account).filter(row => ids.includes(row.CartId))
}

export function removeFromCart(account: Account, ids: string[]) {
  const left = carts(account).filter(row => !ids.includes(row.CartId))
  carts(account).splice(0, Infinity, ...left)
}

/** Refuses a quantity above stock or purchase limit. The other specs in the cart count for the limit. */
function checkQuantity(account: Account, { item, spec, quantity }: WantedGoods, changed?: CartRow) {
  if (!Number.isInteger(quantity) || quantity < 1) refuse('商品数量有误')
  if (quantity > stockOf(item, spec)) refuse(`库存不足，仅剩${stockOf(item, spec)}件`)
  const others = carts(account).filter(row => row.item === item && row !== changed && row.spec !== spec)
  const wanted = others.reduce((sum, row) => sum + row.quantity, quantity)
  if (wanted + boughtBy(account, item.ProductId) > item.MaxBuyCount) refuse(`该商品限购${item.MaxBuyCount}件`)
}

/** Spend-and-save rules for goods of the platform activity, in yuan. */
export const activityRule = {
  Enable: 1,
  ActivityName: '好物节',
  PlatformDiscountRules: [
    { ConsumptionAmount: 99, PreferentialAmount: 10 },
    { ConsumptionAmount: 299, PreferentialAmount: 40 },
    { ConsumptionAmount: 599, PreferentialAmount: 90 },
  ],
}

/** The prices of goods in the platform activity, their total and the platform's discount, in cents. */
export function activityDiscount(wanted: WantedGoods[], account: Account) {
  const sums = wanted.map(({ item, spec, quantity }) =>
    item.activity === 4 && paysActivityPrice(item, spec, account) ? cents(spec.ActivityPrice) * quantity : 0,
  )
  const total = sums.reduce((sum, part) => sum + part, 0)
  const reached = activityRule.PlatformDiscountRules.filter(rule => cents(rule.ConsumptionAmount) <= total)
  return { sums, total, discount: Math.max(0, ...reached.map(rule => cents(rule.PreferentialAmount))) }
}

const cartRow = ({ CartId, item, spec, quantity }: CartRow) => ({
  CartId,
  ProductId: item.ProductId,
  ProductSpecsId: spec.ProductSpecsId,
  ProductSpecs: specText(spec),
  ProductName: item.ProductName,
  ImagePath: item.pictures[0],
  Quantity: quantity,
  PurchaseNumber: item.PurchaseNumber,
  IsInvalid: !goods.includes(item) || item.specs.every(spec => !stockOf(item, spec)),
  ActiveProductType: item.activity,
  PromotionStatus: promotion(item).PromotionStatus,
  Price: spec.Price,
  MemberPrice: spec.MemberPrice,
  ActivityPrice: spec.ActivityPrice,
  PreSaleTime: spec.PreSaleTime || undefined,
})

export const cart: Controller = {
  'CartProduct/AddCartProduct': signedIn(call => {
    const { item, spec } = findSpec(call.text('productSpecsId'))
    const own = carts(call.user)
    const known = own.find(row => row.spec === spec)
    const quantity = call.number('quantity', 1) + (known?.quantity ?? 0)
    checkQuantity(call.user, { item, spec, quantity })
    if (known) own.splice(own.indexOf(known), 1)
    own.unshift({ CartId: known?.CartId ?? `c${++rows}`, item, spec, quantity })
  }),
  'CartProduct/GetCartProductList': signedIn(call => {
    const own = carts(call.user)
    const shopIds = [...new Set(own.map(row => row.item.ShopId))]
    return {
      ProductList: {
        IsDisplayActiveRule: own.some(row => row.item.activity === 4),
        ProductCartResult: shopIds.map(findShop).map(({ ShopId, ShopName, ShopPortraitImageUrl }) => ({
          ShopId,
          ShopName,
          ShopPortraitImageUrl,
          ProductCartList: own.filter(row => row.item.ShopId === ShopId).map(cartRow),
        })),
      },
    }
  }),
  'CartProduct/UpdateCart': signedIn(call => {
    const row = findRow(call.user, call.text('cartId'))
    const quantity = call.number('quantity')
    // a smaller quantity is always allowed, even when it is still above the stock
    if (quantity >= row.quantity || quantity < 1) checkQuantity(call.user, { ...row, quantity }, row)
    row.quantity = Math.floor(quantity)
  }),
  'CartProduct/UpdateCartProductSpecs': signedIn(call => {
    const row = findRow(call.user, call.text('cartId'))
    const { item, spec } = findSpec(call.text('productSpecsId'))
    if (item !== row.item) refuse('商品规格不存在')
    const same = carts(call.user).find(other => other.spec === spec && other !== row)
    const quantity = row.quantity + (same?.quantity ?? 0)
    checkQuantity(call.user, { item, spec, quantity }, row)
    Object.assign(row, { spec, quantity })
    if (same) removeFromCart(call.user, [same.CartId])
  }),
  'CartProduct/DeleteCartProduct': signedIn(call => removeFromCart(call.user, call.list('cartId'))),

  'Product/GetProductSpecsList': call => findGoods(call.text('productId')).specs,
  'CommonActivity/GetPlatformDiscountRule': () => activityRule,
  'CommonActivity/GetCommonActivityDiscountAmount': signedIn(call => {
    const rows = cartRows(call.user, call.list('cartId')).filter(({ item, spec }) => stockOf(item, spec) > 0)
    return yuan(activityDiscount(rows, call.user).discount)
  }),
}
