import { describe, expect, test } from 'vitest'
import { faultOf } from '@/shell/text/checks'
import { amountFault, identityFields, wholeAmount } from './withdrawal'

test.each([
  ['10', '100', 10, ''],
  ['10.9', '100', 10, ''],
  ['9.9', '100', 9, 'low'],
  ['0', '100', 0, 'low'],
  ['', '100', undefined, 'low'],
  ['1e3', '5000', undefined, 'low'],
  ['-20', '100', undefined, 'low'],
  ['123', '123.45', 123, ''],
  ['124', '123.45', 124, 'high'],
  ['10', '', 10, 'high'],
])('%j of %j', (typed, withdrawable, whole, fault) => {
  expect(wholeAmount(typed)).toBe(whole)
  expect(amountFault(whole, withdrawable)).toBe(fault)
})

describe('the identity', () => {
  test.each([
    ['', '请输入姓名'],
    ['张', '姓名长度在 2 到 8 个字符'],
    ['张＃三', '姓名不能输入特殊字符'],
    ['张小满', ''],
  ])('name %j', (name, fault) => expect(faultOf(name, identityFields.contractor)).toBe(fault))

  const format = '请输入正确格式的身份证号'
  test.each([
    ['', '请输入身份证号'],
    ['4403011985061', '身份证号长度在 15 到 18 个字符'],
    ['44030119850612123X', ''],
    ['44030119850612123x', format],
    ['440301850612123', ''],
    ['4403018506121234', format],
    ['50011219991231002X', ''],
    ['40011219991231002X', format],
    ['440301198513121233', format],
    ['440301198506321233', format],
    ['440301178506121233', format],
  ])('number %j', (number, fault) => expect(faultOf(number, identityFields.idCardNO)).toBe(fault))
})
