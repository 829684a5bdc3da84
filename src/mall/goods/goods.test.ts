import { expect, it } from 'vitest'
import {
  barOpacity,
  mostOf,
  preSaleText,
  priceBand,
  ProductInfo,
  Spec,
  specPrices,
  specText,
  stockOf,
  untilSale,
  whyNot,
} from './goods'

const spec = Spec({
  Colour: '红色',
  Size: 'XL',
  Price: 100,
  MemberPrice: 90,
  ActivityPrice: 60,
  StockAmount: 30,
  ActivityStockAmount: 5,
})!

it('counts the stock of the activity while one is on', () => {
  expect(stockOf({ PromotionStatus: 1 }, spec)).toBe(5)
  expect(stockOf({ PromotionStatus: undefined }, spec)).toBe(5)
  expect(stockOf({ PromotionStatus: 0 }, spec)).toBe(30)
  expect(stockOf({ PromotionStatus: 1 }, { ...spec, ActivityPrice: 0 })).toBe(30)
})

it.each`
  limit | bought | stock | wanted | most | refused
  ${50} | ${0}   | ${8}  | ${8}   | ${8} | ${''}
  ${3}  | ${0}   | ${5}  | ${4}   | ${3} | ${'您已超过限购数量哦'}
  ${5}  | ${0}   | ${3}  | ${4}   | ${3} | ${'库存不足'}
  ${3}  | ${4}   | ${5}  | ${1}   | ${0} | ${'您已超过限购数量哦'}
  ${3}  | ${3}   | ${0}  | ${1}   | ${0} | ${'库存不足'}
`(
  'of $stock in stock, limit $limit, bought $bought: at most $most, and $wanted gives "$refused"',
  ({ limit, bought, stock, wanted, most, refused }) => {
    const goods = { MaxBuyCount: limit, ProductOrderCount: bought, IsMerchant: false }
    expect(mostOf(goods, stock)).toBe(most)
    expect(whyNot(goods, stock, wanted)).toBe(refused)
    expect(whyNot({ ...goods, IsMerchant: true }, stock, wanted)).toBe('您不可以购买自己店铺的商品哦~')
  },
)

it.each([
  ['红色', 'XL', '红色*XL'],
  ['红色', '', '红色'],
  ['', 'XL', 'XL'],
  ['', '', ''],
])('names a spec of %j and %j', (Colour, Size, text) => expect(specText({ Colour, Size })).toBe(text))

it.each([
  ['2023-03-05', '3月05日前发货'],
  ['2023-11-08 00:00:00', '11月08日前发货'],
])('says when goods of %s are sent', (date, text) => expect(preSaleText(date)).toBe(text))

const goods = (ActiveProductType: number, PromotionStatus: number | null) =>
  ProductInfo({
    ActiveProductType,
    PromotionStatus,
    Price: 100,
    MemberPrice: 90,
    ActivityPrice: 60,
    StartTime: '09:30:00',
    EndTime: '01:02:03',
  })!

it.each([
  [0, 0, undefined, ['会员价']],
  [1, 0, { title: '会员价', price: 90, soon: { price: 60, start: '今日09:30开抢' } }, ['会员价']],
  [1, 1, { title: '限时抢购', price: 60, left: 3723000 }, ['活动价']],
  [2, 1, { title: '会员惊爆价', price: 60, old: '原价 ￥100' }, ['活动价']],
  [3, 1, { title: '超值特价', price: 60, isOldStruck: true }, ['特价']],
  [3, null, { title: '超值特价', price: 60 }, ['特价', '会员价']],
  [4, 1, { title: '活动价', price: 60 }, ['活动价']],
  [4, 0, { title: '活动价', price: 60 }, []],
])('prices goods of activity %i in state %i', (type, status, band, labels) => {
  if (band) expect(priceBand(goods(type, status))).toMatchObject(band)
  else expect(priceBand(goods(type, status))).toBeUndefined()
  expect(specPrices(goods(type, status), spec).map(price => price.label)).toEqual(labels)
})

it.each([
  ['after midnight, looking again each minute', 1, 0, '00:28:00', 60],
  ['soon, in China', 1, 0, '01:29:00', 60],
  ['now, by a phone that is a minute ahead', 1, 0, '01:27:00', 5],
  ['already', 1, 1, '01:27:00', undefined],
  ['never', 3, 0, '01:29:00', undefined],
  ['in a minute, without seconds', 1, 0, '01:29', 60],
  ['at a time that nobody can read', 1, 0, '2024-03-05 01:29:00', undefined],
])('waits for a flash sale that begins %s', (_, type, status, StartTime, seconds) => {
  const now = Date.parse('2024-03-05T01:28:00+08:00')
  const wait = untilSale({ ...goods(type, status), StartTime }, now)
  expect(wait && wait / 1000).toBe(seconds)
})

it.each([
  [50, 0.2],
  [51, 0.1275],
  [200, 0.5],
  [900, 1],
])('fades the bar in: %i px', (top, opacity) => expect(barOpacity(top)).toBe(opacity))
