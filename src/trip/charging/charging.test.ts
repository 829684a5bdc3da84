import { expect, test } from 'vitest'
import { chinaTime } from '@/shell/text/chinaTime'
import { type ChargingInfo, feeOf, hottest, nextStep, readCharge, s_to_hs } from './charge'
import { pricesAt, readPile } from './pile'

test.each([
  ['0.05', '2', 37, '3.85'],
  ['0', '2', 37, '2.00'],
  ['0.1', '0.2', 1, '0.30'],
  ['', '2', 37, ''],
  ['0.05', '', 37, ''],
])('at %s after a start for %s, %s of time cost %s', (price, start, used, fee) =>
  expect(feeOf(price, start, used)).toBe(fee),
)

test.each([
  [99, 1, true, 'wait'],
  [100, 1, true, 'end'],
  [100, 2, true, 'end'],
  [100, 2, false, 'unplug'],
  [100, 1, false, undefined],
  [80, 2, true, 'unplug'],
  [80, 3, true, undefined],
])('%s percent in state %s, ending when full: %s, asks for %s', (SOC, status, endsWhenFull, next) =>
  expect(nextStep({ SOC, status } as ChargingInfo, endsWhenFull)).toBe(next),
)

test('figures are written as people read them', () => {
  expect([0, 65, 125, 3600].map(s_to_hs)).toEqual(['00分00秒', '01分05秒', '02分05秒', '60分00秒'])
  expect(['25,31,28', '-4,-9', ''].map(hottest)).toEqual([31, -4, 0])
  expect([1704412989, 0].map(chinaTime)).toEqual(['2024/01/05 08:03:09', ''])
  expect(readCharge({ body: { usedMin: '37', batteryInfo: null } })).toMatchObject({
    usedMin: 37,
    SOC: 0,
    batteryCode: '',
  })
})

test('a running charge costs what this phone has noted for the pile, else what the pile says', () => {
  const marks = { markchargePileNo: '12', markchargeprice: '0.05', markchargestartingprice: '2' }
  const pile = readPile({ MerchantMeal: { dayOver: 3, price: 80 }, OrderCharge: { price: 0.08 } })
  expect(pricesAt('0012', pile, marks)).toEqual({ price: '0.05', staringprice: '2' })
  expect(pricesAt('120', pile, marks)).toEqual({ price: '0.08', staringprice: '3' })
})
