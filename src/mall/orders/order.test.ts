import { afterEach, describe, expect, it, vi } from 'vitest'
import { MallOrder, orderActions, productAddress, refundable, refundLine, sentBy, stateText, timeToPay } from './order'

const mall = { ShopId: 's1', ShopType: 1 }
const local = { ShopId: 'x1', ShopType: 2 }
const gift = { ShopId: 'Admin', ShopType: 0 }
const order = (given: Partial<MallOrder>) => MallOrder(given)!

afterEach(() => void vi.unstubAllEnvs())

describe('an order shows its state and what can be done', () => {
  it.each([
    [mall, 10, 10, '待付款', '取消订单 付款'],
    [mall, 20, 20, '待发货', '取消订单'],
    [mall, 30, 30, '待收货', '查看物流 确认收货'],
    [mall, 40, 40, '待评价', '评价 查看物流'],
    [mall, 50, 50, '已完成', '删除订单 查看物流'],
    [mall, 500, 500, '已取消', '删除订单'],
    [mall, 400, 500, '已取消', ''],
    [mall, 400, 20, '申请退款中', ''],
    [mall, 420, 20, '拒绝退款', ''],
    [mall, 510, 20, '已退款', '删除订单'],
    [local, 10, 10, '待付款', '付款'],
    [local, 20, 20, '待使用', '去使用'],
    [local, 40, 40, '待评价', '评价'],
    [local, 50, 50, '已完成', '删除订单'],
    [gift, 20, 20, '待发货', ''],
    [gift, 40, 40, '待评价', '查看物流'],
  ])('%o in state %i of %i', (shop, ProcessStatus, OrderStatus, text, actions) => {
    const shown = order({ ...shop, ProcessStatus, OrderStatus })
    expect([stateText(shown), orderActions(shown).join(' ')]).toEqual([text, actions])
  })
})

it('tells of a refund only once somebody has cancelled', () => {
  const lines = [400, 410, 420, 510, 500].map(ProcessStatus => refundLine(order({ ProcessStatus, CancelOrderRole: 0 })))
  expect(lines).toEqual(['退款中', '同意退款', '商家拒绝退款', '退款成功', ''])
  expect(refundLine(order({ ProcessStatus: 400 }))).toBe('')
})

it('gives back what was paid, and nothing for an order that was not', () => {
  const back = [10, 20].map(ProcessStatus => refundable(order({ ProcessStatus, AmountSubTotal: 79.9 })))
  expect(back).toEqual([0, 79.9])
})

it('can be paid for half an hour, also from another time zone', () => {
  vi.stubEnv('TZ', 'Europe/Berlin')
  const made = order({ CreationTime: '2024-03-05 10:00:00' })
  const after = (minutes: number) => timeToPay(made, Date.parse(`2024-03-05T10:${minutes}:00+08:00`))
  expect([after(29), after(31)]).toEqual([60000, -60000])
})

it('promises a date for pre-sale goods that are paid and not sent', () => {
  const product = { PreSaleTime: '2024-03-05T00:00:00' } as never
  const text = (ProcessStatus: number, shop = mall) => sentBy(order({ ...shop, ProcessStatus }), product)
  expect([text(20), text(10), text(20, local)]).toEqual(['3月05日前发货', '', ''])
})

it('leads from a product to where it is sold', () => {
  const products = [1, 2].map(id => ({ ProductId: `p${id}`, Price: 30 }))
  const path = (shop: object) =>
    productAddress(order({ ...shop, OrderProductResultList: products as never }), products[1] as never)
  expect([mall, local, gift, { ShopId: 's1', ShopType: 0 }].map(path)).toEqual([
    ['pages/goodsDetail/goodsDetail', { productId: 'p2' }],
    // a package is one product, whatever it holds
    ['navPage/localityPage/comboDetail', { productId: 'p1' }],
    ['navPage/present/present', { productId: 'p2', charmValue: 30 }],
    undefined,
  ])
})
