import { yuan } from '../../src/shell/text/money.ts'
import { addAdminGroup } from '../core/admin.ts'
import { paged, refuse } from '../core/call.ts'
import { now, stamp } from '../core/clock.ts'
import { preparePayment } from '../core/payments.ts'
import type { TripController } from './controller.ts'
import { newId, releaseOrders } from './orders.ts'
import { amountOf, type Rider, signedInRider } from './riders.ts'

/** A top-up of a rider's wallet. */
interface TopUp {
  id: string
  rider: Rider
  /** In cents. */
  amount: number
  time: number
  paid?: number
}
const topUps: TopUp[] = []
const UNPAID = 0
/** Paid, and in the wallet. */
const PAID_IN = 2

/** Whether top-ups are refused, a switch of the admin page. */
let isRefused = false
addAdminGroup('出行充值', () => [
  {
    id: 'refuse',
    text: isRefused ? '充值被拒绝' : '充值正常',
    acts: { [isRefused ? '恢复充值' : '拒绝充值']: () => (isRefused = !isRefused) },
  },
])
export const checkTopUps = () => isRefused && refuse('支付通道维护中，请稍后再试')

export const riderTopUps: TripController = {
  '/Recharge'(call, token) {
    const rider = signedInRider(token, call.number('uid'))
    const amount = amountOf(call, 'payment')
    checkTopUps()
    const topUp: TopUp = { id: newId('top'), rider, amount, time: now() }
    topUps.unshift(topUp)
    return preparePayment(rider.account, {
      amount,
      title: '出行充值',
      settle() {
        topUp.paid = now()
        rider.wallet += amount
        releaseOrders(rider)
      },
    })
  },
  '/RechargeList'(call, token) {
    const rider = signedInRider(token)
    const ofMonth = topUps.filter(topUp => topUp.rider === rider && stamp(topUp.time).startsWith(call.text('dateStr')))
    return {
      list: paged(ofMonth, call).List.map(({ id, amount, time, paid }) => ({
        id,
        paytype: 3,
        payment: yuan(amount),
        state: paid ? PAID_IN : UNPAID,
        creattime: stamp(time),
        paytime: paid ? stamp(paid) : '',
      })),
      sum: yuan(ofMonth.reduce((sum, { amount, paid }) => sum + (paid ? amount : 0), 0)),
    }
  },
}
