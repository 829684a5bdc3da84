import { expect, it } from 'vitest'
import { addAccount } from './accounts.ts'
import { Call, refuse, type SignedInCall } from './call.ts'
import { createPayment, findPayment, paymentStatus, settlePayment } from './payments.ts'
import { setPayPassword } from './payPassword.ts'
import { balanceOf, move } from './wallet.ts'

const DIGEST = 'A'.repeat(40)

function buyer() {
  const account = addAccount('13800000001')
  setPayPassword(account, DIGEST)
  move(account, 10000, '充值')
  const call = (fields: object) => new Call(fields, fields, '', account) as SignedInCall
  let bought = 0
  const plan = {
    amount: 7990,
    title: '订单',
    settle: () => void (bought++ && refuse('该订单已支付')),
  }
  return { account, call, plan, bought: () => bought }
}

it('takes one payment for an order and gives the second one back', () => {
  const { account, call, plan } = buyer()
  const [first, second] = [1, 2].map(payType => createPayment(call({ payType }), plan).PayOrderID)
  const ask = (payOrderID: string) => paymentStatus(call({ payOrderID })).PayStatus
  expect(ask(first)).toBe(1)
  for (const id of [first, first, second]) settlePayment(findPayment(id)!)
  ask(first)
  expect([ask(first), balanceOf(account)]).toEqual([2, 17990])
  expect(() => ask(second)).toThrow('该订单已支付，款项已退回余额')
})

it.each([
  ['another amount than the order’s', { amount: 79.89, userPayPwd: DIGEST }, '订单金额已变更'],
  ['a wrong password', { amount: 79.9, userPayPwd: 'B'.repeat(40) }, '支付密码错误'],
])('takes nothing from the balance for %s', (_, fields, reason) => {
  const { account, call, plan, bought } = buyer()
  expect(() => createPayment(call({ payType: 4, ...fields }), plan)).toThrow(reason)
  expect([balanceOf(account), bought()]).toEqual([10000, 0])
  createPayment(call({ payType: 4, amount: '79.90', userPayPwd: DIGEST }), plan)
  expect([balanceOf(account), bought()]).toEqual([2010, 1])
})
