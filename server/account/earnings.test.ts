import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type Account, addAccount } from '../core/accounts.ts'
import { Call } from '../core/call.ts'
import { setPayPassword } from '../core/payPassword.ts'
import { bankCards } from './bankCards.ts'
import { earnings } from './earnings.ts'

const digest = 'A'.repeat(40)
const twice = (text: string) => Buffer.from(Buffer.from(text).toString('base64')).toString('base64')
let people = 0
let account: Account
const ask = (path: string, data: object = {}) =>
  ({ ...earnings, ...bankCards })[path](new Call(data, data, '', account)) as any

const left = () => ask('MyProfit/GetMyProfitInfo').WithdrawalRakeBack
const rows = (list: string) => ask(`MyProfit/${list}`).List
function withdraw(withdrawAmount: number) {
  const [{ Id }] = ask('UserBankCard/GetUserBankCarkPageList').List
  ask('WithdrawalByUsers/ApplyWithdraw', { userBankCarkId: Id, withdrawAmount, payPwd: digest })
}

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 5, 15, 12) })
  account = addAccount(`1370001${1000 + ++people}`)
  account.alipay = `alipay:${people}`
  setPayPassword(account, digest)
  ask('WithdrawalByUsers/BindIDCard', { contractor: '张小满', idCardNO: twice('440301198506121233') })
})
afterEach(() => void vi.useRealTimers())

const addCard = (accountName: string) =>
  ask('UserBankCard/SaveUserBankCark', {
    accountName,
    backCardId: 'b6',
    bankCardNumber: '6222021234567890123',
    bankCardTypeId: 0,
    mobile: '13800138000',
    branchName: '科技园支行',
  })

test('money goes out once: into the audit, then into the records', () => {
  addCard('张小满')
  const before = left()
  const amount = Math.floor(before)
  withdraw(amount)
  expect(left()).toBeCloseTo(before - amount)
  expect(() => withdraw(10)).toThrow('可提现金额不足')
  expect(rows('GetUserWithdrawalAuditOrder')).toMatchObject([{ StatusInt: 1, WithdrawAmount: amount }])

  vi.advanceTimersByTime(60000)
  expect(rows('GetUserWithdrawalAuditOrder')).toEqual([])
  const [{ Id: id }] = rows('GetUserWithdrawOrder')
  expect(ask('MyProfit/GetUserWithdrawOrderDetail', { id }).CompletedTime).not.toBe('')
  expect(left()).toBeCloseTo(before - amount)
})

test("a card of somebody else's is refused, and the money comes back", () => {
  addCard('李四')
  const before = left()
  withdraw(10)
  vi.advanceTimersByTime(60000)
  expect(rows('GetUserWithdrawalAuditOrder')).toMatchObject([{ StatusInt: 3, AuditFailCause: /开户姓名/ }])
  expect(rows('GetUserWithdrawOrder')).toEqual([])
  expect(left()).toBe(before)
})
