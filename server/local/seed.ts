import { BALANCE, WECHAT } from '../../src/mall/payment/methods.ts'
import { encodedTwice } from '../../src/shell/text/text.ts'
import type { Account } from '../core/accounts.ts'
import { daysAgo, now, stamp } from '../core/clock.ts'
import { callsOf, PAY_PASSWORD, settle } from '../seedCalls.ts'
import { findRide, hurry } from './rides.ts'

type Stop = [name: string, longitude: number, latitude: number]
const flat: Stop = ['朗景苑', 113.9441, 22.5405]
const office: Stop = ['时代大厦', 114.0579, 22.5364]
const airport: Stop = ['深圳机场', 113.8144, 22.6243]

/** Orders a seat on a flight that leaves in so many days, without paying it. */
export function orderFlight(account: Account, ToCode: string, days: number, ...names: string[]) {
  const ask = callsOf(account)
  const QueryDate = stamp(now() + days * 86400000).slice(0, 10)
  const way = { FromCode: 'SZX', ToCode, QueryDate, DepartureDate: QueryDate, SeatCode: 'Y' }
  const { FlightNo } = ask('Aircraft/GetAircraftLinesList', way).AircraftLinesList[2]
  const [{ TotalAmount }] = ask('Aircraft/GetFlightInfo', { ...way, FlightNo }).SeatList
  const PassagersList = names.map((PassengerName, index) => ({
    PassengerName,
    CertificatesNumber: encodedTwice(`44030119960520123${index}`),
  }))
  const PaymentMoney = TotalAmount * names.length
  return ask('Aircraft/CreateOrder', { ...way, FlightNo, PassagersList, ContactTel: account.UserPhone, PaymentMoney })
}

/** His bills, rides and flights. */
export function seedBillsAndTravel(me: Account) {
  const ask = callsOf(me)
  /** Pays an order, mostly on the sheet of WeChat. */
  function pay(businessType: number, { OrderId: orderId }: { OrderId: string }, payType = WECHAT) {
    const payment = ask('pay/InitiatePayment', { orderId, businessType, payType, userPayPwd: PAY_PASSWORD })
    if (payType !== BALANCE) settle(payment)
  }
  function payHome(waterCoalType: 1 | 2 | 3, account: string, amount: number, payType?: number) {
    const bill = { city: '深圳', waterCoalType, companyItemId: `深圳-${waterCoalType}-1`, account, amount }
    pay({ 1: 5, 2: 3, 3: 4 }[waterCoalType], ask('WaterCoal/Recharge', bill), payType)
  }
  const payPhone = (mobile: string, itemId: string) => pay(1, ask('MobileRecharge/Recharge', { mobile, itemId }))
  function payFuel(itemId: string) {
    const card = { gasCardNo: '1000114403000162518', gasCardName: '王小明', gasCardTel: '13800000000' }
    pay(2, ask('Gascard/Recharge', { itemId, gasCardType: 1, ...card }))
  }
  const fly = (...way: [to: string, days: number, ...names: string[]]) => pay(7, orderFlight(me, ...way))
  function callCar(
    [StartName, fromLongitude, fromLatitude]: Stop,
    [EndName, toLongitude, toLatitude]: Stop,
    TravelPlatform = 1,
  ): string {
    ask('Travel/OrderCar', {
      fromLongitude,
      fromLatitude,
      toLongitude,
      toLatitude,
      StartName,
      EndName,
      OrderType: 1,
      PassengerPhone: me.UserPhone,
      CarTypeData: [{ CarType: 1, TravelPlatform }],
    })
    return ask('Travel/OrderList').List[0].OrderId
  }
  function ride(...way: Parameters<typeof callCar>) {
    const orderId = callCar(...way)
    for (let step = 0; step < 4; step++) hurry(findRide(me, orderId))
    pay(9, ask('Travel/GetPayOrder', { orderId }))
  }

  // nobody paid it
  daysAgo(45, () => orderFlight(me, 'SYX', 20, '王小明'))
  daysAgo(40, () => {
    payHome(3, '0755618203', 100)
    payPhone('13800000000', 'phone-50')
    payFuel('fuel1-500')
  })
  daysAgo(22, () => {
    ride(flat, airport)
    payHome(2, '7550281467', 60)
    payPhone('13800000010', 'phone-30')
  })
  daysAgo(20, () => fly('SHA', 3, '王小明'))
  daysAgo(15, () => ride(airport, flat, 2))
  daysAgo(8, () => {
    payHome(1, '44030517', 50)
    payHome(3, '0755618203', 200, BALANCE)
  })
  daysAgo(6, () => ride(office, flat))
  daysAgo(3, () => {
    fly('PEK', 16, '王小明')
    fly('CTU', 9, '王小明', '王建国')
  })
  daysAgo(2.3, () => {
    ask('Travel/CancelCallingOrder', { orderId: callCar(flat, office, 2) })
    ride(flat, office)
  })
  daysAgo(1.2, () => ask('Aircraft/AircraftRefundTicket', ask('Aircraft/OrderList', { OrderDataType: 2 }).List[1]))
  daysAgo(0.003, () => {
    payHome(2, '7550281467', 100)
    payFuel('fuel1-200')
    payPhone('13800000000', 'phone-100')
  })
}
