import { expect, test } from 'vitest'
import { faultOf } from '@/shell/text/checks'
import { newPhoneChecks, payPwdChecks } from './checks'

test.each([
  ['', '请输入手机号'],
  ['1381234567', '手机号长度在 11 到 11 个字符'],
  ['14212345678', '输入正确格式的手机号'],
  ['15412345678', '输入正确格式的手机号'],
  ['19412345678', '输入正确格式的手机号'],
  ['16612345678', ''],
])('new phone %s: %s', (phone, fault) => expect(faultOf(phone, newPhoneChecks.phone)).toBe(fault))

test.each([
  ['', '请填写新支付密码'],
  ['12345', '支付密码长度在6 个字符'],
  ['12345a', '输入正确格式的支付密码'],
  ['012345', ''],
])('pay password %s: %s', (digits, fault) => expect(faultOf(digits, payPwdChecks.newPayPwd)).toBe(fault))
