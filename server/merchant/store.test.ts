/*
 * Tests the owner's actions together with the buyer's side of the mall, by calling the controllers
 * directly without a server. Products, orders and accounts are shared by all tests in the file, so
 * each test uses new accounts and puts back what it changes on the shelf.
 */
import { beforeEach, expect, it } from 'vitest'
import { type Account, addAccount } from '../core/accounts.ts'
import { Call, type Controller } from '../core/call.ts'
import { cart } from '../mall/cart.ts'
import { checkout } from '../mall/checkout.ts'
import { addOrder, attendedShops, cancelOrder, markPaid, type Order, send } from '../mall/orderModel.ts'
import { search } from '../mall/search.ts'
import { orders } from './orders.ts'
import { products } from './products.ts'
import { storeOf } from './storeModel.ts'

/**
 * One table of actions by path, so that a test can act as buyer and as owner through the same
 * `ask`.
 */
const actions: Controller = { ...cart, ...checkout, ...search, ...orders, ...products }
/**
 * Refusals of these actions are thrown at once, which is why the tests wrap calls in a function
 * for `toThrow`.
 */
const ask = (user: Account, path: string, data: object = {}) => actions[path](new Call(data, data, '', user)) as any

let users = 0
/**
 * Counts up so that no phone number repeats: the first is 13600001001.
 */
const newUser = () => addAccount(`1360000${1000 + ++users}`)
let owner: Account
// Status and id are all that `shopsOf` needs; it adds `n41` to `s11` by itself.
beforeEach(() => {
  owner = newUser()
  Object.assign(storeOf(owner), { AuditStatus: 1, ShopId: 's11' })
  for (const id of ['s11', 'n41']) attendedShops.add(id)
})

/**
 * Adds an unpaid order to the model without going through checkout. Type 2 belongs to `n41` and
 * type 1 to `s11`, so the owner has both. Amounts are in cents.
 */
const order = (ShopType: 1 | 2) =>
  addOrder({
    account: newUser(),
    ShopId: ShopType === 2 ? 'n41' : 's11',
    ShopType,
    ShopName: '',
    ShopPortraitImageUrl: '',
    lines: [],
    total: 9900,
    freight: 0,
    toPay: 9900,
    discount: 0,
    giveBack() {},
  })

it('hides a product that was taken down, and refuses orders for it, until it is on sale again', () => {
  const buyer = newUser()
  const found = () => ask(buyer, 'Product/QueryProductList', { pageSize: 100 }).List.map((row: any) => row.ProductId)
  // Compared as a whole list later on, so the product also has to return to its old place.
  const before = found()
  // Put into the cart while still on sale, to show that a cart line from before is refused as
  // well.
  ask(buyer, 'CartProduct/AddCartProduct', { productSpecsId: 'p83-1' })
  const [{ ProductCartList }] = ask(buyer, 'CartProduct/GetCartProductList').ProductList.ProductCartResult
  const buy = () => ask(buyer, 'Orders/ConfirmOrder', { cartId: [ProductCartList[0].CartId] })

  ask(owner, 'Shop/Product/SaveProduct', { ProductId: 'p83', IsShelves: false })
  expect(found()).toEqual(before.filter((id: string) => id !== 'p83'))
  expect(buy).toThrow('已下架')
  expect(() => ask(buyer, 'Orders/ConfirmOrder', { productSpecsId: 'p83-1' })).toThrow('已下架')

  // Also restores the shelf for the tests that follow.
  ask(owner, 'Shop/Product/SaveProduct', { ProductId: 'p83', IsShelves: true })
  expect(found()).toEqual(before)
  expect(buy).not.toThrow()
})

// The first stranger has an open store with the wrong id, the second the right id without an open
// store. Either half of the check in `shopsOf` is needed.
it.each([
  ['another store', { AuditStatus: 1, ShopId: 's9' }],
  ['a store that has not opened', { AuditStatus: 0, ShopId: 's11' }],
])('keeps products and orders from the owner of %s', (_, store) => {
  const stranger = newUser()
  Object.assign(storeOf(stranger), store)
  const { OrdersId, OrderCode } = order(1)
  // The refusal must come before anything is changed: if the deletion went through, `p83` would be
  // missing from the shared shelf.
  for (const [path, data] of [
    ['Shop/Product/DeleteProduct', { ProductId: 'p83' }],
    ['Shop/Order/OrderDetails', { OrdersId }],
    ['Shop/Order/OrderCancel', { OrdersId }],
    ['ApplyShop/CloseOrder', { ordersCode: OrderCode }],
  ] as const)
    expect(() => ask(stranger, path, data), path).toThrow(/不存在|没有找到/)
})

// Columns are the title, the shop type, what happens to the order first, and the expected refusal.
// An empty refusal means that the first try succeeds and the second is refused.
it.each<[string, 1 | 2, (order: Order) => unknown, string]>([
  ['of a paid set meal, once', 2, markPaidNow, ''],
  ['that nobody has paid', 2, () => {}, '还未付款'],
  ['that was cancelled', 2, order => cancelOrder(markPaidNow(order), ''), '已取消'],
  ['of goods that are sent', 1, markPaidNow, '无需核销'],
])('writes off the code of an order %s', (_, ShopType, prepare, refusal) => {
  const made = order(ShopType)
  prepare(made)
  const close = () => ask(owner, 'ApplyShop/CloseOrder', { ordersCode: made.OrderCode })
  if (!refusal) close()
  expect(close).toThrow(refusal || '请勿重复核销')
})

// Checks that the flags in the details agree with what the actions then allow.
it('lets the owner cancel an order until it is sent, and track it from then on', () => {
  const made = markPaidNow(order(1))
  const offers = () => {
    const { OrderCancelAction, LogisticsInfoAction } = ask(owner, 'Shop/Order/OrderDetails', made)
    return [OrderCancelAction, LogisticsInfoAction]
  }
  expect(offers()).toEqual([true, false])
  send(made)
  expect(offers()).toEqual([false, true])
  expect(() => ask(owner, 'Shop/Order/OrderCancel', made)).toThrow('无法取消')
})

/**
 * A function declaration, because the table above uses it before this line is reached.
 */
function markPaidNow(order: Order) {
  markPaid(order, 1)
  return order
}
