import { expect, it, test } from 'vitest'
import { duration, saleState, soldShare } from './flashSale'
import { deepLink, memberPrice } from './rebates'

const goods = (StockQuantity: number, SumStockQuantity = 100) => ({
  ProductId: 'p1',
  ImagePath: '',
  ProductName: '',
  ActivityPrice: 1,
  Price: 2,
  StockQuantity,
  SumStockQuantity,
})

it('counts down from what the server has left of a slot, and from nothing else', () => {
  expect(['01:30:05', '00:00:00', '', 'bald'].map(duration)).toEqual([5405000, 0, 0, 0])
})

it.each([
  [30, 120, 75],
  [43, 100, 57],
  [0, 7, 100],
  [1, 300, 99],
  [0, 0, 0],
  [9, 5, 0],
])('with %i of %i left, %i percent are sold', (left, all, share) => {
  expect(soldShare(goods(left, all))).toBe(share)
})

it.each([
  ['in the slot that runs', 0, 3, '抢购中'],
  ['with nothing left', 0, 0, '已抢完'],
  ['in a later slot', 2, 0, '未开抢'],
])('says how it stands with a product %s', (_, place, left, text) => {
  expect(saleState(place, goods(left))).toBe(text)
})

test.each([
  [
    'https://u.cn/d?k=a b',
    'openApp.jdMobile://virtual?params=%7B%22category%22:%22jump%22,%22des%22:%22getCoupon%22,%22url%22:%22u.cn/d?k=a%20b%22%7D',
  ],
  [
    'http://u.cn',
    'openApp.jdMobile://virtual?params=%7B%22category%22:%22jump%22,%22des%22:%22getCoupon%22,%22url%22:%22u.cn%22%7D',
  ],
  ['shop://券', 'shop://%E5%88%B8'],
])('%s opens in the partner’s app', (link, address) => expect(deepLink(link)).toBe(address))

test.each([
  ['9.9', '9.9'],
  ['20', '20.00'],
  ['12.34', '12.34'],
  ['', '0.00'],
])('the price %s reads %s', (price, text) => expect(memberPrice(price).join('.')).toBe(text))
