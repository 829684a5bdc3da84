import { expect, it } from 'vitest'
import { addAccount } from '../core/accounts.ts'
import { Call, type SignedInCall } from '../core/call.ts'
import { businesses, createPayment, findPayment, settlePayment } from '../core/payments.ts'
import { findRide, hurry, rideServices } from './rides.ts'

it('drives one ride of a kind at a time from the call to its payment and its invoice', () => {
  const account = addAccount('13800000001')
  const callOf = (data: object) => new Call(data, data, '', account) as SignedInCall
  const ask = (path: string, data: object = {}) => rideServices[`Travel/${path}`](callOf(data)) as any
  const way = {
    FromLongitude: '114.06',
    FromLatitude: '22.54',
    ToLongitude: '114.1',
    ToLatitude: '22.55',
    OrderType: 1,
    PassengerPhone: '13912345678',
    CarTypeData: [{ CarType: 2, TravelPlatform: 1 }],
  }
  const { Price } = ask('GetTravelEstimatedPrice', way).EstimatedPriceList[1]
  ask('OrderCar', way)
  expect(() => ask('OrderCar', way)).toThrow('您有进行中的行程')
  expect(() => ask('OrderCar', { ...way, OrderType: 2, DepartureTime: '2020-01-01 08:00:00' })).toThrow('预约时间已过')

  const state = () => ask('GetOrderInProgress', { orderType: 1 })
  const { OrderId: orderId } = state()
  const ride = findRide(account, orderId)
  const seen = [state()]
  while (state().OrderState < 40) {
    hurry(ride)
    seen.push(state())
  }
  expect(seen.map(({ OrderState }) => OrderState)).toEqual([10, 20, 30, 30, 40])
  expect(seen.map(({ DriverLocation }) => !!DriverLocation)).toEqual([false, true, true, true, true])
  // he waits next to the pin, and has left it behind at the end
  expect(Math.abs(seen[2].DriverLocation.Longitude - 114.06)).toBeLessThan(0.003)
  expect(Math.abs(seen[4].DriverLocation.Longitude - 114.1)).toBeLessThan(0.003)
  expect(() => ask('CancelCallingOrder', { orderId })).toThrow('无法取消')
  expect(() => ask('Invoice', { orderId })).toThrow('行程完成后才能开票')

  expect(() => findRide(addAccount('13800000002'), orderId)).toThrow('行程不存在')
  const order = ask('GetPayOrder', { orderId })
  expect(order.PaymentMoney).toBe(Price)
  const call = callOf({ orderId: order.OrderId, amount: Price, businessType: 9, payType: 1 })
  const payments = [1, 2].map(() => findPayment(createPayment(call, businesses.get(9)!(call)).PayOrderID)!)
  payments.forEach(settlePayment)
  expect(payments.map(payment => payment.state)).toEqual(['paid', 'refunded'])

  expect(state().IsSuccess).toBe(false)
  const form = { orderId, invoiceType: 2, invoiceTitle: '小明', receiverName: '小明', receiverPhone: '1', email: 'a' }
  expect(ask('OrderList', { orderQuery: 1 }).TotalCount).toBe(1)
  ask('Invoice', form)
  expect(() => ask('Invoice', form)).toThrow('已申请过发票')
  expect(ask('OrderList', { orderQuery: 1 }).TotalCount).toBe(0)
})
