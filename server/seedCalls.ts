import type { Account } from './core/accounts.ts'
import { Call } from './core/call.ts'
import { findPayment, settlePayment } from './core/payments.ts'
import { actions, tripActions } from './services.ts'
import { newToken, riderOf } from './trip/riders.ts'

/** 123456, as it leaves the app. */
export const PAY_PASSWORD = 'DB974E13DE7955AC0BBE0044FB06D0CB6333A216'

/** Calls the services as the app does for somebody. */
export const callsOf =
  (account: Account) =>
  (path: string, data: object = {}) =>
    actions.get(path.toLowerCase())!(new Call(data, data, '', account)) as any

/** The same for the rental side. */
export function rentalCallsOf(account: Account) {
  const rider = riderOf(account)
  const token = newToken(rider)
  const { id: uid } = rider
  return (path: string, data: object = {}) => {
    const fields = { uid, id: uid, ...data }
    return tripActions.get(path.toLowerCase())!(new Call(fields, fields), token) as any
  }
}

/** Pays what a call has to be paid for on the sheet of WeChat. */
export function settle({ PayOrderID }: { PayOrderID: string }) {
  settlePayment(findPayment(PayOrderID)!)
  return PayOrderID
}
