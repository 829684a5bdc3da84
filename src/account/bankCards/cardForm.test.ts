import { expect, test } from 'vitest'
import { faultOf } from '@/shell/text/checks'
import { cardFields } from './cardForm'

test.each<[keyof typeof cardFields, string, string]>([
  ['accountName', '张小满', ''],
  ['accountName', '张', '姓名长度在 2 到 6 个字符'],
  ['accountName', '张 三', '请输入正确的开户姓名'],
  ['accountName', '张三2', '请输入正确的开户姓名'],
  ['bankCardNumber', '62220212345678', '银行卡号长度在 15 到 19 个字符'],
  ['bankCardNumber', '6222021234567890123', ''],
  ['mobile', '1380013800', '手机号长度11 个字符'],
  ['mobile', '13800138000', ''],
  ['mobile', '14600138000', '输入正确格式的手机号'],
  ['mobile', '15400138000', '输入正确格式的手机号'],
  ['mobile', '17600138000', ''],
  ['branchName', '科技园A支行', '开户支行只能输入中文'],
  ['branchName', '科技园支行', ''],
])('%s %j: %s', (field, value, fault) => expect(faultOf(value, cardFields[field])).toBe(fault))
