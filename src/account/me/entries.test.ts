import { expect, test } from 'vitest'
import { gridEntries, type Switches } from './entries'

const closed: Switches = { IsEnable: true, scontractUrl: '', isCarbonIntegral: false }
const textsOf = (...given: Parameters<typeof gridEntries>) => gridEntries(...given).map(entry => entry.text)
const always = textsOf({}, closed)

test.each([
  ['without a store', { ShopNumber: 0 }, closed, ['创建店铺']],
  ['with a store', { ShopNumber: 1 }, closed, ['我的店铺']],
  ['bank cards switched on', {}, { ...closed, IsEnable: false }, ['银行卡']],
  ['a contract to sign', {}, { ...closed, scontractUrl: 'https://sign.example' }, ['电子签约']],
  ['carbon points', {}, { ...closed, isCarbonIntegral: true }, ['碳积分']],
])('%s', (_, user, switches, more) => {
  expect(textsOf(user, switches).filter(text => !always.includes(text))).toEqual(more)
})
