import { expect, it } from 'vitest'
import { faultOf } from '@/shell/text/checks'
import { addressFields, DeliveryAddress } from './address'

it.each([
  ['receiver', '王小明', ''],
  ['receiver', '王小明＃', '收货人不能输入特殊字符'],
  ['mobilePhone', '13912345678', ''],
  ['mobilePhone', '1391234567', '请输入正确格式的手机号'],
  ['mobilePhone', '19412345678', '请输入正确格式的手机号'],
  ['result', '', '请选择地区'],
  ['address', '幸福里Ⅱ期3栋1201室', ''],
  ['address', '3', '详细地址在 2 到 50 个字符'],
  ['address', '3#楼', '详细地址不能输入特殊字符'],
] as const)('%s "%s": %s', (field, value, fault) => {
  expect(faultOf(value, addressFields[field])).toBe(fault)
})

it('reads no region out of an address without one', () => {
  const { Province, City, Area } = DeliveryAddress({ Province: null, City: null })!
  expect(Province + City + Area).toBe('')
})
