import { cents, yuan } from '../../src/shell/text/money.ts'
import { addAdminGroup } from '../core/admin.ts'
import { type Call, paged, refuse } from '../core/call.ts'
import { later, now, stamp } from '../core/clock.ts'
import type { TripController } from './controller.ts'
import { type Rider, signedInRider } from './riders.ts'

const SENT = 0
const IN_REVIEW = 1
const PAID_OUT = 2
const REFUSED = 3
const FAILED = 4

/** A withdrawal from a rider's wallet to his WeChat balance. */
interface Withdrawal {
  id: string
  rider: Rider
  /** In cents. */
  amount: number
  state: number
  time: number
}
export const withdrawals: Withdrawal[] = []

const LEAST = 10
const ARRIVING = 8000

function withdraw(call: Call, token: string) {
  const rider = signedInRider(token)
  const money = Number(call.text('money'))
  if (!Number.isInteger(money) || money <= LEAST) refuse('提现金额只能是大于10的整数')
  if (rider.deposit) refuse('您有未完成的租赁订单，归还设备后可提现')
  const amount = cents(money)
  if (amount > rider.wallet) refuse('可提现余额不足')
  rider.wallet -= amount
  const withdrawal: Withdrawal = { id: String(withdrawals.length + 1), rider, amount, state: SENT, time: now() }
  withdrawals.unshift(withdrawal)
  later(ARRIVING, () => withdrawal.state === SENT && (withdrawal.state = IN_REVIEW))
}

/** The outcomes, for the admin page. Money that isn't paid out returns to the wallet. */
export function withdrawalActs(withdrawal: Withdrawal) {
  const end = (state: number) => () => {
    withdrawal.state = state
    if (state !== PAID_OUT) withdrawal.rider.wallet += withdrawal.amount
  }
  return { 打款: end(PAID_OUT), 驳回: end(REFUSED), 打款失败: end(FAILED) }
}

addAdminGroup('出行提现', () =>
  withdrawals
    .filter(({ state }) => state < PAID_OUT)
    .map(withdrawal => ({
      id: withdrawal.id,
      text: `${withdrawal.rider.account.UserPhone} · ${yuan(withdrawal.amount)}元`,
      acts: withdrawalActs(withdrawal),
    })),
)

export const riderWithdrawals: TripController = {
  '/UserTransfer': withdraw,
  '/TransferList'(call, token) {
    const rider = signedInRider(token)
    const ofMonth = withdrawals.filter(
      withdrawal => withdrawal.rider === rider && stamp(withdrawal.time).startsWith(call.text('dateStr')),
    )
    const sum = (...states: number[]) =>
      yuan(ofMonth.reduce((total, { state, amount }) => total + (states.includes(state) ? amount : 0), 0))
    const records = paged(ofMonth, call).List.map(({ amount, state, time }) => ({
      identityType: 1,
      paymoney: yuan(amount),
      state,
      creattime: stamp(time),
    }))
    return {
      list: { records, total: ofMonth.length },
      // paid out or in progress
      sum: sum(SENT, IN_REVIEW, PAID_OUT),
      throughMoney: sum(PAID_OUT),
      rejectMoney: sum(REFUSED),
    }
  },
}
