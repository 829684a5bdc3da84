import { expect, it } from 'vitest'
import { holdsLink, isPlainText, mobileOf } from './checks'

it.each(['50%-off', 'USB_C 充电线', '冬季，新款。', '3.5mm耳机？', ''])('takes "%s" for plain text', text => {
  expect(isPlainText(text)).toBe(true)
})

it.each(['a@b', '#1', "it's", '满100￥', '等等…', '手机📱', '第1️⃣名', '★好评', '品牌©', '〽'])(
  'finds what is special in "%s"',
  text => {
    expect(isPlainText(text)).toBe(false)
  },
)

it.each([
  ['13800138000', '13800138000'],
  ['8613800138000', '13800138000'],
  ['013800138000', '13800138000'],
  ['1795113800138000', '13800138000'],
  ['868613800138000', ''],
  ['1380013800', ''],
  ['15412345678', ''],
  ['075583210000', ''],
])('%s is the mobile number "%s"', (digits, mobile) => {
  expect(mobileOf(digits)).toBe(mobile)
})

it('tells links by six spellings', () => {
  expect(['a http://b', 'WWW.c', 'awww.d', 'Http://e', 'f.com'].filter(holdsLink)).toEqual([
    'a http://b',
    'WWW.c',
    'awww.d',
  ])
})
