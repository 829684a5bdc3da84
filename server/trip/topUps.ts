import { yuan } from '../../src/shell/text/money.ts'
import { paged, refuse } from '../core/call.ts'
import { now } from '../core/clock.ts'
import { addToDesk } from '../core/desk.ts'
import { preparePayment } from '../core/payments.ts'
import { stamp } from '../core/wallet.ts'
import type { TripHandlers } from './handlers.ts'
import { amountOf, riderByToken, signedInRider, type Rider } from './riders.ts'

/** Money that a rider pays into his wallet. */
interface TopUp {
  rider: Rider
  /** In cents. */
  amount: number
  isPaid: boolean
  time: number
}
const topUps: TopUp[] = []

/** Whether the bank refuses what riders pay in. */
let isRefused = false
addToDesk('出行充值', () => [
  {
    id: 'refuse',
    text: isRefused ? '充值被拒绝' : '充值正常',
    acts: { [isRefused ? '恢复充值' : '拒绝充值']: () => (isRefused = !isRefused) },
  },
])
export const checkTopUps = () => isRefused && refuse('支付通道维护中，请稍后再试')

export const riderTopUps: TripHandlers = {
  '/Recharge'(call, token) {
    const rider = signedInRider(token, call.number('uid'))
    const amount = amountOf(call, 'payment')
    checkTopUps()
    const topUp: TopUp = { rider, amount, isPaid: false, time: now() }
    topUps.unshift(topUp)
    return preparePayment(rider.account, {
      amount,
      title: '出行充值',
      settle() {
        topUp.isPaid = true
        rider.wallet += amount
      },
    })
  },
  '/RechargeList'(call, token) {
    const rider = riderByToken(token)
    const ofMonth = topUps.filter(topUp => topUp.rider === rider && stamp(topUp.time).startsWith(call.text('dateStr')))
    return {
      list: paged(ofMonth, call).List.map(({ amount, isPaid, time }) => ({
        paytype: 3,
        payment: yuan(amount),
        state: isPaid ? 1 : 0,
        creattime: stamp(time),
      })),
      sum: yuan(ofMonth.reduce((sum, { amount, isPaid }) => sum + (isPaid ? amount : 0), 0)),
    }
  },
}
