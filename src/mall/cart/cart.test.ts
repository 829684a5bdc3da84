import { expect, it } from 'vitest'
import {
  CartProduct,
  isAllMarked,
  markGroup,
  markRow,
  openCart,
  selectedRows,
  setManaging,
  ShopCart,
  tooFew,
  totalOf,
  unitPrice,
} from './cart'

let ids = 0
const row = (given = {}) => {
  const prices = { Price: 10, MemberPrice: 9, ActivityPrice: 5 }
  return CartProduct({
    CartId: `c${++ids}`,
    ProductId: `p${ids}`,
    ProductName: '袜子',
    Quantity: 1,
    ...prices,
    ...given,
  })!
}
const cart = (...shops: object[][]) =>
  openCart(
    shops.map((ProductCartList, at) => ShopCart({ ShopId: `s${at}`, ProductCartList })!),
    false,
  )

it.each([
  ['ordinary goods', 0, 0, 1000, 900],
  ['a running flash sale', 1, 1, 500, 500],
  ['a flash sale that is over', 1, 0, 1000, 900],
  ['a member bargain', 2, 1, 1000, 500],
  ['a special price', 3, 1, 500, 500],
  ['the platform activity', 4, 1, 500, 500],
])('charges for %s', (_, ActiveProductType, PromotionStatus, others, members) => {
  const goods = row({ ActiveProductType, PromotionStatus })
  expect([unitPrice(goods, false), unitPrice(goods, true)]).toEqual([others, members])
})

it('takes the discount off what was accepted, but never everything', () => {
  const [group] = cart([row({ Quantity: 3, Price: 0.1 })])
  group.ProductCartList[0].Quantity = 9
  expect([0, 29, 30, 31].map(discount => totalOf(group.ProductCartList, false, discount))).toEqual([30, 1, 30, 30])
})

it('selects all that can be bought, and all that can be deleted', () => {
  const groups = cart([row()], [row({ IsInvalid: true })], [row(), row({ IsInvalid: true })])
  const count = () => selectedRows(groups).length
  const markAll = (checked: boolean) => groups.forEach(group => markGroup(group, checked))
  expect(isAllMarked([])).toBe(false)
  markAll(true)
  expect([isAllMarked(groups), count()]).toEqual([true, 2])

  setManaging(groups, true)
  expect([groups.map(group => group.checked), count()]).toEqual([[true, false, false], 2])
  markAll(true)
  expect([isAllMarked(groups), count()]).toEqual([true, 4])
  setManaging(groups, false)
  expect(count()).toBe(2)

  const [first] = groups
  markRow(first, first.ProductCartList[0])
  expect([first.checked, isAllMarked(groups)]).toEqual([false, false])
})

it('counts the smallest purchase over all selected specs of a product', () => {
  const socks = { ProductId: 'socks', PurchaseNumber: 3 }
  const groups = cart([row({ ...socks, Quantity: 1 }), row({ ...socks, Quantity: 2 })], [row({ PurchaseNumber: 2 })])
  const [[one, other], [alone]] = groups.map(group => group.ProductCartList)
  expect([one.min, other.min, alone.min]).toEqual([1, 1, 2])
  one.checked = other.checked = true
  expect(tooFew(groups)).toBe('')
  other.checked = false
  expect(tooFew(groups)).toBe('袜子起购数量为3件')
})
