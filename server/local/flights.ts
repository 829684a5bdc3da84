import { isMobile } from '../../src/shell/text/checks.ts'
import { cents, yuan } from '../../src/shell/text/money.ts'
import { type Account, perUser } from '../core/accounts.ts'
import { addAdminGroup, type AdminItem } from '../core/admin.ts'
import { type Call, type Controller, paged, refuse, signedIn, type SignedInCall } from '../core/call.ts'
import { later, now, orderCode, stamp } from '../core/clock.ts'
import { businesses } from '../core/payments.ts'
import { move } from '../core/wallet.ts'
import { type Cabin, cabinNames, companies, days, type Flight, flightsOf, market, stationList } from './flightPlan.ts'

const MINUTE = 60000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR
/** An unpaid order keeps its seats so long; then come the ticket, and what the airline says of a refund. */
const PAYABLE = 15 * MINUTE
const TICKETING = MINUTE / 4
const REVIEW = 2 * MINUTE
const AIRPORT_TAX = cents(50)

const states = {
  10: '待付款',
  20: '出票中',
  30: '已出票',
  40: '已出行',
  50: '已取消',
  70: '退票审核中',
  80: '已退票',
}
type State = keyof typeof states

interface Order {
  OrderId: string
  OrderCode: string
  account: Account
  flight: Flight
  cabin: Cabin
  passengers: { name: string; id: string }[]
  contact: string
  /** For each passenger, in cents. */
  price: number
  total: number
  created: number
  state: State
}
/** The newest first. */
const orders = perUser((): Order[] => [])
const allOrders: Order[] = []

const status = ({ left }: Cabin) => (left > 9 ? '充足' : left ? `仅剩${left}张` : '已售完')
const dayOf = (date: string) =>
  `${date.slice(5).replace('-', '月')}日 周${'日一二三四五六'[new Date(`${date}T12:00`).getDay()]}`
const cityAndAirport = (city: string, airport: string) => city + airport.replace('机场', '')
const perPerson = ({ fuel }: Flight, price: number) => price + AIRPORT_TAX + fuel

function findFlight(call: Call, date = call.text('QueryDate')) {
  const [from, to] = [
    call.text('FromCode') || call.text('FromStationCode'),
    call.text('ToCode') || call.text('ToStationCode'),
  ]
  const number = call.text('FlightNo')
  return flightsOf(from, to, date).find(flight => flight.number === number) ?? refuse('该航班已停止售票，请重新选择')
}
const findCabin = (call: Call, { cabins }: Flight) =>
  cabins.find(({ code }) => code === call.text('SeatCode')) ?? refuse('该舱位已停止售票，请重新选择')

/** The cheapest of the cabins that were asked for and have a seat. */
function bestCabin({ cabins }: Flight, wanted: string[]) {
  const open = cabins.filter(({ name }) => !wanted.length || wanted.includes(name))
  const free = open.filter(({ left }) => left)
  return (free.length ? free : open).reduce<Cabin | undefined>(
    (best, cabin) => (best && best.price <= cabin.price ? best : cabin),
    undefined,
  )
}

function search(call: Call) {
  const [wanted, names, slots] = ['AircraftSeats', 'FlightCompanyName', 'TakeOffTimeSlot'].map(call.list, call)
  const isWanted = ({ company, fromTime }: Flight) =>
    (!names.length || names.includes(company)) &&
    (!slots.length || slots.map(slot => slot.split('-')).some(([from, to]) => fromTime >= from && fromTime < to))
  const found = flightsOf(call.text('FromCode'), call.text('ToCode'), call.text('QueryDate'))
  const AircraftLinesList = found.filter(isWanted).flatMap(flight => {
    const cabin = bestCabin(flight, wanted)
    if (!cabin) return []
    return {
      FromTime: flight.fromTime,
      FromStationName: flight.fromAirport,
      ToTime: flight.toTime,
      ToStationName: flight.toAirport,
      FlightNo: flight.number,
      FlightCompanyName: flight.company,
      FlightCompanyCode: flight.companyCode,
      PlaneType: flight.plane,
      MinSettlePrice: yuan(cabin.price),
      SeatStatusMsg: status(cabin),
    }
  })
  return {
    AircraftLinesList,
    QueryAircraftSeatsList: cabinNames,
    QueryFlightCompanyList: companies.map(([FlightCompanyName]) => ({ FlightCompanyName })),
    QueryDateList: days(),
  }
}

function seatList(call: Call) {
  const flight = findFlight(call)
  return {
    FlightNo: flight.number,
    FlightCompanyName: flight.company,
    FlightCompanyCode: flight.companyCode,
    PlaneType: flight.plane,
    AircraftFromDateMsg: dayOf(flight.date),
    AircraftFromTime: flight.fromTime,
    FromStationsName: flight.fromAirport,
    AircraftToTime: flight.toTime,
    ToStationsName: flight.toAirport,
    SeatList: flight.cabins.map(cabin => ({
      SeatCode: cabin.code,
      SeatName: cabin.name,
      SettlePrice: yuan(cabin.price),
      SeatStatusMsg: status(cabin),
    })),
  }
}

function flightInfo(call: Call) {
  const flight = findFlight(call)
  const cabin = findCabin(call, flight)
  const total = yuan(perPerson(flight, cabin.price))
  return {
    FromStationsName: cityAndAirport(flight.from.name, flight.fromAirport),
    ToStationsName: cityAndAirport(flight.to.name, flight.toAirport),
    FromStationsCode: flight.from.code,
    ToStationsCode: flight.to.code,
    FlightNo: flight.number,
    FlightCompanyCode: flight.companyCode,
    QueryDate: flight.date,
    AircraftToDateTime: `${dayOf(flight.date)} ${flight.fromTime}`,
    AdultAirportTax: yuan(AIRPORT_TAX),
    AdultFuelTax: yuan(flight.fuel),
    Subtotal: total,
    SeatList: [{ SeatCode: cabin.code, SeatName: cabin.name, SettlePrice: yuan(cabin.price), TotalAmount: total }],
  }
}

function readPassengers(call: Call) {
  const passengers = call.records('PassagersList').map(passenger => {
    const name = passenger.text('PassengerName')
    const id = passenger.decoded('CertificatesNumber')
    if (!name) refuse('请输入姓名')
    if (!/^(\d{15}|\d{17}[\dX])$/.test(id)) refuse(`${name}的证件号有误，请核对`)
    return { name, id }
  })
  if (!passengers.length || passengers.length > 5) refuse('每个订单可添加1至5位乘机人')
  if (new Set(passengers.map(({ id }) => id)).size < passengers.length) refuse('乘机人重复，请核对证件号')
  return passengers
}

/** A passenger has at most one paid seat on a flight. */
function checkNotBooked(flight: Flight, passengers: Order['passengers']) {
  const travels = ({ state, flight: { number, date }, passengers: others }: Order) =>
    [20, 30, 70].includes(state) &&
    number === flight.number &&
    date === flight.date &&
    others.some(({ id }) => passengers.some(passenger => passenger.id === id))
  if (allOrders.some(travels)) refuse('乘机人已预订该航班，请勿重复购买')
}

function createOrder(call: SignedInCall) {
  const flight = findFlight(call, call.text('DepartureDate'))
  const cabin = findCabin(call, flight)
  const passengers = readPassengers(call)
  const contact = call.text('ContactTel')
  if (!isMobile(contact)) refuse('请输入正确手机号')
  checkNotBooked(flight, passengers)
  if (cabin.left < passengers.length) refuse(cabin.left ? `该舱位仅剩${cabin.left}张，请重新选择` : '该舱位已售完')
  const total = perPerson(flight, cabin.price) * passengers.length
  if (cents(call.text('PaymentMoney')) !== total) refuse('票价已变动，请确认新的价格后再提交')

  const created = now()
  const OrderCode = orderCode(created)
  const order: Order = {
    OrderId: `f${OrderCode}${allOrders.length}`,
    OrderCode,
    account: call.user,
    flight,
    cabin,
    passengers,
    contact,
    price: cabin.price,
    total,
    created,
    state: 10,
  }
  cabin.sell(passengers.length)
  orders(call.user).unshift(order)
  allOrders.unshift(order)
  later(PAYABLE, () => expire(order))
  return { OrderId: order.OrderId, PaymentMoney: yuan(total) }
}

function expire(order: Order) {
  if (order.state === 10) free(order, 50)
}
function free(order: Order, state: State) {
  order.state = state
  order.cabin.sell(-order.passengers.length)
}

const findOrder = (call: SignedInCall) =>
  orders(call.user).find(({ OrderId }) => OrderId === call.text('OrderId')) ?? refuse('订单不存在')

businesses.set(7, call => {
  const order = findOrder(call)
  const checkUnpaid = () => {
    if (order.state !== 10) refuse(order.state === 50 ? '订单超时已取消，请重新预订' : '该订单已支付')
    // the same seats may have been ordered twice before either was paid
    checkNotBooked(order.flight, order.passengers)
  }
  checkUnpaid()
  return {
    amount: order.total,
    title: `机票 ${order.flight.from.name}-${order.flight.to.name}`,
    settle() {
      checkUnpaid()
      order.state = 20
      later(TICKETING, () => {
        if (order.state === 20) order.state = 30
      })
    },
  }
})

/** A ticket counts as used after take-off. */
const stateOf = ({ state, flight }: Order): State => (state === 30 && flight.takeOff < now() ? 40 : state)
const isAhead = (order: Order) => [10, 20, 30, 70].includes(stateOf(order))

/** What the airline keeps of the price, by the time that is left until take-off; nothing goes back in the last hours. */
const fees: [until: number, part: number][] = [
  [14 * DAY, 0.55],
  [3 * DAY, 0.75],
  [4 * HOUR, 0.9],
]
const feeOf = ({ flight }: Order) => fees.find(([until]) => flight.takeOff - now() >= until)?.[1]

function askForRefund(call: SignedInCall) {
  const order = findOrder(call)
  if (stateOf(order) !== 30) refuse(order.state === 70 ? '退票审核中，请勿重复提交' : '该订单无法退票')
  const fee = feeOf(order) ?? refuse('起飞前4小时以内不得退票')
  order.state = 70
  later(REVIEW, () => refund(order, fee))
}
function refund(order: Order, fee = feeOf(order) ?? 1) {
  if (order.state !== 70) return
  free(order, 80)
  const kept = Math.round(order.price * fee) * order.passengers.length
  move(order.account, order.total - kept, '机票退款', order.OrderId)
}

function remove(call: SignedInCall) {
  const order = findOrder(call)
  if (isAhead(order)) refuse('该订单尚未完成，无法删除')
  const own = orders(call.user)
  own.splice(own.indexOf(order), 1)
}

function readOrder(order: Order) {
  const { OrderId, OrderCode, flight, total } = order
  return {
    OrderId,
    OrderCode,
    FlightNo: flight.number,
    TotalAmount: yuan(total),
    OrdersStatus: stateOf(order),
    OrdersStatusName: states[stateOf(order)],
    FromStationName: cityAndAirport(flight.from.name, flight.fromAirport),
    ToStationName: cityAndAirport(flight.to.name, flight.toAirport),
    OrderDescribe: `${dayOf(flight.date)} ${flight.fromTime}起飞`,
  }
}

function orderDetail(order: Order) {
  const state = stateOf(order)
  const { flight, cabin, passengers } = order
  return {
    ...readOrder(order),
    WaitingPay: state === 10,
    PayCountDown: state === 10 ? Math.max(0, Math.ceil((order.created + PAYABLE - now()) / 1000)) : 0,
    RefundTicket: state === 70 || (state === 30 && feeOf(order) !== undefined),
    DepartureTime: `${flight.date} ${flight.fromTime}`,
    ArrivalTime: `${flight.date} ${flight.toTime}`,
    FlightCompanyName: flight.company,
    SeatName: cabin.name,
    AircraftPlaneType: flight.plane,
    PassengersList: passengers.map(({ name, id }) => ({
      PassengerName: name,
      CertificatesNumber: `${id.slice(0, 4)}**********${id.slice(-4)}`,
    })),
    TicketContactTel: order.contact,
    OrderTime: stamp(order.created),
  }
}

const PAST = 1

/** Stations, flights and seats for everybody, and the orders of each person. */
export const flights: Controller = {
  'Aircraft/StartAirStationsList': () => stationList(),
  'Aircraft/DestAirStationsList': call => stationList(call.text('FromCode')),
  'Aircraft/GetAircraftLinesList': search,
  'Aircraft/GetSeatList': seatList,
  'Aircraft/GetFlightInfo': flightInfo,
  'Aircraft/CreateOrder': signedIn(createOrder),
  'Aircraft/OrderList': signedIn(call => {
    const isPast = call.number('OrderDataType') === PAST
    return paged(
      orders(call.user)
        .filter(order => isAhead(order) !== isPast)
        .map(readOrder),
      call,
    )
  }),
  'Aircraft/GetOrder': signedIn(call => orderDetail(findOrder(call))),
  'Aircraft/DeleteAircraftOrder': signedIn(remove),
  'Aircraft/AircraftRefundTicket': signedIn(askForRefund),
}

/** What can be done about an order outside. */
const actsOn = (order: Order): AdminItem['acts'] =>
  order.state === 10
    ? { 付款超时: () => expire(order) }
    : { 同意退票: () => refund(order), 拒绝退票: () => (order.state = 30) }

addAdminGroup('机票', () => [
  {
    id: 'prices',
    text: `票价${market.level > 1 ? '已上调' : '正常'}`,
    acts: { 上调: () => (market.level = 1.1), 恢复: () => (market.level = 1) },
  },
  ...allOrders
    .filter(({ state }) => state === 10 || state === 70)
    .map(order => {
      const { OrderId: id, account, flight, state } = order
      return {
        id,
        text: `${account.UserName} ${flight.from.name}-${flight.to.name} ${states[state]}`,
        acts: actsOn(order),
      }
    }),
])
