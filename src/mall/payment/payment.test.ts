import { expect, it } from 'vitest'
import { billFor, billNamedBy } from './bill'
import { creation, pageAfterWeb } from './kinds'
import type { PayMethod } from './useMethods'

const wechat: PayMethod = { PayType: 1, PayMethodId: 'w', PayPlatform: 1, PayName: '', PayIco: '' }
const mallOrder = { payOrderTypeEnum: 4, payprice: 0.1 + 0.2, paytime: 1800000 }

it.each([
  ['a mall order expires', billFor(mallOrder, 'o1', 1000), [4, 'o1', 0.3, 1801000]],
  ['a package order does not', billFor({ ...mallOrder, paytime: undefined }, 'o1'), [4, 'o1', 0.3, undefined]],
  ['a card has no order yet', billFor({ payOrderTypeEnum: 2, payprice: '39.00' }), [2, '', 39, undefined]],
  [
    'an air ticket is named by the address',
    billNamedBy({ ticketOrder: 't1', ticketAmount: '880.50' }),
    [10, 't1', 880.5, undefined],
  ],
  [
    'a movie order has no price of its own yet',
    billNamedBy({ shuobei_orderid: 'f1', ticketAmount: '1' }),
    ['movie', 'f1', undefined, undefined],
  ],
  [
    'what is no amount is not paid',
    billNamedBy({ ticketOrder: 't1', ticketAmount: 'x' }),
    [10, 't1', undefined, undefined],
  ],
  ['nor what is missing', billNamedBy({ ticketOrder: 't1' }), [10, 't1', undefined, undefined]],
])('%s', (_, bill, expected) => {
  expect(bill && [bill.kind, bill.orderId, bill.price, bill.deadline]).toEqual(expected)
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
])('creates the payment of %o', (purchase, url, body) => {
  const call = creation(billFor(purchase, 'o1'), wechat)
  expect(call).toEqual({ url, data: { payType: 1, payMethodId: 'w', ...body } })
})

it.each([
  [{ payOrderTypeEnum: '1', GeneralCouponMoney: '20' }, ['shopPage/order/refillcard']],
  [{ payOrderTypeEnum: '3', OrderID: 'a&b' }, ['navPage/partner/partner', { orderID: 'a&b' }]],
  [{ payOrderTypeEnum: '5' }, ['shopPage/thirdparty/telcharge']],
  [{ payOrderTypeEnum: '9' }, ['communityPage/lifepay/lifepayhome']],
  // anybody can write these
  [{ MoviesMyTicketsUrl: 'https://m/t?a=1&b=%26' }, undefined],
  [{ MoviesMyTicketsUrl: 'https://m', shuobei_orderid: 'f1' }, undefined],
  [{ payOrderTypeEnum: 'constructor' }, undefined],
])('leads a web payment of %o to its result', (query, page) => {
  expect(pageAfterWeb(query)).toEqual(page)
})
