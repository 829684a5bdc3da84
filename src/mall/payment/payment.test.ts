import { expect, it } from 'vitest'
import { billOf, clock, creation, hasPaid, type PayMethod } from './bill'
import { forwarded, pageAfterWeb } from './webReturn'

const wechat: PayMethod = { PayType: 1, PayMethodId: 'w', PayPlatform: 1, PayName: '', PayIco: '' }
const giftCard = { payOrderTypeEnum: 2, payprice: 39, cardID: 'm2', GiveMemberCard: 2 }
const mallOrder = { payOrderTypeEnum: 4, payprice: 0.1 + 0.2, payOrderTypeLine: true, paytime: 1800000 }

it.each([
  ['a mall order expires', {}, mallOrder, [4, 'o1', 0.3, 1801000]],
  ['a package order does not', {}, { ...mallOrder, payOrderTypeLine: false }, [4, 'o1', 0.3, undefined]],
  [
    'an air ticket counts before what was handed over',
    { ticketOrder: 't1', ticketAmount: '880.50' },
    mallOrder,
    [10, 't1', 880.5, undefined],
  ],
  [
    'a movie order has no price of its own yet',
    { shuobei_orderid: 'f1' },
    giftCard,
    ['movie', 'f1', undefined, undefined],
  ],
  ['what is no amount is not paid', { ticketOrder: 't1', ticketAmount: 'x' }, {}, [10, 't1', undefined, undefined]],
  ['nothing was handed over', {}, {}, [undefined, 'o1', 0, undefined]],
])('%s', (_, query, payType, expected) => {
  const { kind, orderId, price, deadline, goods } = billOf(query, { payType, orderId: 'o1' }, 1000)
  expect([kind, orderId, price, deadline]).toEqual(expected)
  expect(goods.GiveMemberCard).toBeUndefined()
})

it.each([
  [mallOrder, 'Pay/AddPayOutOrder', { ordersId: 'o1', amount: 0.3, userPayPwd: '' }],
  [
    { payOrderTypeEnum: 1, payprice: 150 },
    'PayRechargeableCard/CreateRechargeableCardPayOrder',
    { rechargeableCardID: '', payMoney: 150, pUserID: '' },
  ],
  [
    { payOrderTypeEnum: 11, payprice: 23.4 },
    'pay/InitiatePayment',
    { orderId: 'o1', amount: 23.4, userPayPwd: '', businessType: 9 },
  ],
  [
    { payOrderTypeEnum: 12, payprice: 9.9, giftType: 2, productId: 'p', productSpecsId: 's', charmvalueGiftId: 'c' },
    'Orders/AddGiftProductOrders',
    { userPayPwd: '', buyGiftCertificate: true, charmvalueGiftId: 'c', productId: 'p', productSpecsId: 's' },
  ],
])('creates the payment of %o', (payType, url, body) => {
  const call = creation(billOf({}, { payType, orderId: 'o1' }), wechat, '')
  expect(call).toEqual({ url, method: 'POST', data: { payType: 1, payMethodId: 'w', ...body } })
})

it('counts down to the last second', () => {
  expect([1800000, 1799001, 61000, 1, 0, -5000].map(ms => clock(ms).join(':'))).toEqual([
    '00:30:00',
    '00:30:00',
    '00:01:01',
    '00:00:01',
    '00:00:00',
    '00:00:00',
  ])
})

it.each([
  [200.3, 120.4, 79.9, true],
  [200.3, 200.3, 79.9, false],
  [200.3, 200.3, 0, false],
])('tells by the balance whether it has paid: %s, %s', (before, after, price, paid) => {
  expect(hasPaid(before, after, price)).toBe(paid)
})

it.each([
  [{ payOrderTypeEnum: '1', GeneralCouponMoney: '88888' }, ['shopPage/order/refillcard']],
  [{ payOrderTypeEnum: '3', OrderID: 'a&b' }, ['navPage/partner/partner', { orderID: 'a&b' }]],
  [{ payOrderTypeEnum: '5' }, ['shopPage/thirdparty/telcharge']],
  [{ payOrderTypeEnum: '9' }, ['communityPage/lifepay/lifepayhome']],
  [
    { payOrderTypeEnum: '4', MoviesMyTicketsUrl: 'https://m/t?a=1&b=%26' },
    ['navPage/codePage/webview', { viewUrl: 'https://m/t?a=1&b=%26' }],
  ],
  [{ MoviesMyTicketsUrl: 'https://m', shuobei_orderid: 'f1' }, ['shopPage/order/payment', { shuobei_orderid: 'f1' }]],
  [{ payOrderTypeEnum: 'constructor' }, undefined],
])('leads a web payment of %o to its result', (query, page) => {
  expect(pageAfterWeb((forwarded(query) ?? {}) as Record<string, string>)).toEqual(page)
})
