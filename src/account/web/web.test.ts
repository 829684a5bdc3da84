import { describe, expect, test } from 'vitest'
import { agreementOf } from './agreements'
import { viewAddress } from './webView'

test.each([
  [undefined, '用户协议', 'AppUserAgreement', undefined],
  ['0', '用户协议', 'AppUserAgreement', undefined],
  ['42', '用户协议', 'AppUserAgreement', undefined],
  ['4', '会员自动续费规则', 'MembershipRenewalRules', undefined],
  ['5', undefined, 'Content', { dataType: 1 }],
  ['6', undefined, 'Content', { dataType: 3 }],
  ['7', undefined, 'Content', { dataType: 2 }],
  ['8', undefined, 'Content', { dataType: 4 }],
  ['99', '商家入驻协议', 'AppShopAgreement', undefined],
])('agreement %s', (ids, title, field, data) => {
  const agreement = agreementOf(ids)
  expect([agreement.title, agreement.field, agreement.data]).toEqual([title, field, data])
})

describe('the address of the web view', () => {
  test.each([
    ['the query wins', 'https://a.example', 'https://b.example', 'https://a.example'],
    ['the store without a query', undefined, 'https://b.example', 'https://b.example'],
    ['encoded', 'https%3A%2F%2Fa.example%2F%3Fx%3D1%2526', '', 'https://a.example/?x=1%26'],
    [
      'plain with escapes of its own',
      'https://a.example/?next=b%26c&off=5%',
      '',
      'https://a.example/?next=b%26c&off=5%',
    ],
    ['a lone percent sign', '100%', '', '100%'],
    ['nothing', undefined, '', ''],
  ])('%s', (_, query, stored, address) => expect(viewAddress(query, stored)).toBe(address))
})
