import { expect, it } from 'vitest'
import { addAccount } from '../core/accounts.ts'
import { Call, type SignedInCall } from '../core/call.ts'
import { businesses, createPayment, findPayment, settlePayment } from '../core/payments.ts'
import { balanceOf } from '../core/wallet.ts'
import { bills } from './bills.ts'

it('takes money for a bill once and at its own sum, and what is owed goes down by it', () => {
  const account = addAccount('13800000001')
  const callOf = (data: object, user = account) => new Call(data, data, '', user) as SignedInCall
  const ask = (path: string, data: object) => bills[`WaterCoal/${path}`](callOf(data)) as any
  const bill = { city: '深圳', waterCoalType: 3, companyItemId: '深圳-3-1', account: '0755000036', amount: 38.2 }
  expect(ask('GetPayInfo', bill)).toMatchObject({ IsBills: true, MinPayAmount: 38 })
  expect(() => ask('Recharge', { ...bill, amount: 37.99 })).toThrow('缴费金额超出范围')

  const { OrderId: orderId } = ask('Recharge', bill)
  const other = callOf({ orderId }, addAccount('13800000002'))
  expect(() => bills['WaterCoal/GetOrder'](other)).toThrow('订单不存在')
  const pay = (amount: number) => {
    const call = callOf({ orderId, amount, businessType: 4, payType: 1 })
    return findPayment(createPayment(call, businesses.get(4)!(call)).PayOrderID)!
  }
  expect(() => pay(10)).toThrow('订单金额已变更')
  const payments = [pay(38.2), pay(38.2)]
  payments.forEach(settlePayment)
  expect(payments.map(({ state }) => state)).toEqual(['paid', 'refunded'])
  expect(balanceOf(account)).toBe(3820)
  expect(() => pay(38.2)).toThrow('该订单已支付')
  expect(ask('GetPayInfo', bill)).toMatchObject({ IsBills: false, MinPayAmount: 0 })
})
