import { expect, it, vi } from 'vitest'
import { type Account, addAccount } from '../core/accounts.ts'
import { Call, type SignedInCall } from '../core/call.ts'
import { businesses, createPayment, findPayment, settlePayment } from '../core/payments.ts'
import { balanceOf } from '../core/wallet.ts'
import { days } from './flightPlan.ts'
import { flights } from './flights.ts'

const callOf = (user: Account, data: object) => new Call(data, data, '', user) as SignedInCall
const askAs =
  (user: Account) =>
  (path: string, data: object = {}) =>
    flights[`Aircraft/${path}`](callOf(user, data)) as any
const twice = (text: string) => Buffer.from(Buffer.from(text).toString('base64')).toString('base64')

/** Writes orders for a cabin with three seats left, at the price of the moment. Flights of today may leave meanwhile. */
function lastSeats(ask: ReturnType<typeof askAs>) {
  for (const QueryDate of days().slice(1)) {
    const way = { FromCode: 'SZX', ToCode: 'SHA', QueryDate }
    for (const { FlightNo } of ask('GetAircraftLinesList', way).AircraftLinesList)
      for (const { SeatCode, SeatStatusMsg } of ask('GetSeatList', { ...way, FlightNo }).SeatList) {
        const seat = { ...way, FlightNo, SeatCode }
        if (SeatStatusMsg === '仅剩3张')
          return (...ids: string[]) => ({
            ...seat,
            DepartureDate: QueryDate,
            ContactTel: '13800000000',
            PaymentMoney: ask('GetFlightInfo', seat).SeatList[0].TotalAmount * ids.length,
            PassagersList: ids.map(id => ({ PassengerName: '王小明', CertificatesNumber: twice(id) })),
          })
      }
  }
  throw new Error('no such cabin')
}

it('sells the last seats once, at the price of the moment, and gives them back when nobody pays', () => {
  vi.useFakeTimers()
  const [one, other] = ['13800000001', '13800000002'].map(phone => addAccount(phone))
  const [ask, askOther] = [askAs(one), askAs(other)]
  const order = lastSeats(ask)
  const late = order('110101199001010011')
  ask('CreateOrder', order('440301199605201234', '440301199605201235'))
  expect(() => askOther('CreateOrder', late)).toThrow('票价已变动')
  expect(() => askOther('CreateOrder', order('110101199001010011', '110101199001010012'))).toThrow('该舱位仅剩1张')

  vi.advanceTimersByTime(15 * 60000)
  expect(ask('OrderList', { OrderDataType: 1 }).List).toMatchObject([{ OrdersStatusName: '已取消' }])
  askOther('CreateOrder', late)
  vi.useRealTimers()
})

it('takes money for one seat a person, and pays back once what the airline does not keep', () => {
  vi.useFakeTimers()
  const account = addAccount('13800000003')
  const ask = askAs(account)
  const way = { FromCode: 'PEK', ToCode: 'CAN', QueryDate: days()[20] }
  const [{ FlightNo }] = ask('GetAircraftLinesList', way).AircraftLinesList
  const order = () => {
    const [{ SettlePrice, TotalAmount }] = ask('GetFlightInfo', { ...way, FlightNo, SeatCode: 'Y' }).SeatList
    const { OrderId } = ask('CreateOrder', {
      ...way,
      FlightNo,
      SeatCode: 'Y',
      DepartureDate: way.QueryDate,
      ContactTel: '13800000003',
      PaymentMoney: TotalAmount,
      PassagersList: [{ PassengerName: '王小明', CertificatesNumber: twice('110101199001010013') }],
    })
    return { OrderId, SettlePrice, TotalAmount }
  }
  const [{ OrderId, SettlePrice, TotalAmount }, again] = [order(), order()]
  expect(() => askAs(addAccount('13800000004'))('GetOrder', { OrderId })).toThrow('订单不存在')
  const call = callOf(account, { orderId: OrderId, amount: TotalAmount, businessType: 7, payType: 1 })
  settlePayment(findPayment(createPayment(call, businesses.get(7)!(call)).PayOrderID)!)
  expect(() => businesses.get(7)!(callOf(account, { orderId: again.OrderId }))).toThrow('请勿重复购买')
  expect(() => ask('AircraftRefundTicket', { OrderId })).toThrow('该订单无法退票')
  vi.advanceTimersByTime(60000)
  ask('AircraftRefundTicket', { OrderId })
  expect(() => ask('AircraftRefundTicket', { OrderId })).toThrow('退票审核中')
  expect(ask('GetOrder', { OrderId })).toMatchObject({ OrdersStatus: 70, RefundTicket: true })
  vi.advanceTimersByTime(10 * 60000)
  expect(balanceOf(account)).toBe(Math.round(100 * (TotalAmount - 0.55 * SettlePrice)))
  vi.useRealTimers()
})
