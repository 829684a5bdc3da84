import { expect, test } from 'vitest'
import { gridEntries, type Switches } from './entries'

const closed: Switches = { IsEnable: true, scontractUrl: '', isCarbonIntegral: false }
const always = ['邀请好礼', '我的邀请码', '推荐官', '地址', '邀请商家入驻', '5S站认证']

test.each([
  ['before any answer', {}, closed, []],
  ['without a store', { ShopNumber: 0 }, closed, ['创建店铺']],
  ['with a store', { ShopNumber: 1 }, closed, ['我的店铺']],
  ['bank cards switched on', {}, { ...closed, IsEnable: false }, ['银行卡']],
  ['a contract to sign', {}, { ...closed, scontractUrl: 'https://sign.example' }, ['电子签约']],
  ['carbon points', {}, { ...closed, isCarbonIntegral: true }, ['碳积分']],
])('%s', (_, user, switches, more) => {
  const texts = gridEntries(user, switches).map(entry => entry.text)
  expect(texts.sort()).toEqual([...always, ...more].sort())
})
