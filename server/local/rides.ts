import { randomInt } from 'node:crypto'
import table from '../../src/local/cities/cities.json' with { type: 'json' }
import { isMobile } from '../../src/shell/text/checks.ts'
import { yuan } from '../../src/shell/text/money.ts'
import type { Account } from '../core/accounts.ts'
import { addAdminGroup } from '../core/admin.ts'
import { type Call, type Controller, paged, refuse, signedIn, type SignedInCall } from '../core/call.ts'
import { later, now, orderCode, stamp } from '../core/clock.ts'
import { businesses } from '../core/payments.ts'
import { metres, type Point, wayBetween } from '../shell/streets.ts'

const SECOND = 1000
const MINUTE = 60 * SECOND

/** What a ride goes through: the state that the app knows, its name, how long it lasts, and what ends it. */
const phases = [
  { state: 10, name: '正在呼叫', lasts: 12 * SECOND, end: '司机接单' },
  { state: 20, name: '司机已接单', lasts: 50 * SECOND, end: '到达上车点' },
  { state: 30, name: '司机已到达上车点', lasts: 12 * SECOND, end: '乘客上车' },
  { state: 30, name: '行程中', lasts: 60 * SECOND, end: '到达目的地' },
  { state: 40, name: '待付款' },
  { state: 50, name: '已完成' },
  { state: 60, name: '已取消' },
]
const [CALLING, COMING, WAITING, RIDING, UNPAID, PAID, CANCELLED] = phases.keys()

const drivers = [
  { DriverName: '陈师傅', DriverPhone: '13800000031', CardColor: '白色', CarBrand: '远景', CarType: '新能源' },
  { DriverName: '刘师傅', DriverPhone: '13800000032', CardColor: '黑色', CarBrand: '云行', CarType: 'E5' },
  { DriverName: '周师傅', DriverPhone: '13800000033', CardColor: '银色', CarBrand: '海岸', CarType: '轿车' },
  { DriverName: '赵师傅', DriverPhone: '13800000034', CardColor: '蓝色', CarBrand: '鹏程', CarType: 'S3' },
].map((driver, index) => ({ ...driver, DriverAvatar: '', CardNumber: `粤B·D${randomInt(1000, 9999)}${index}` }))

/** What can be called: a price to begin with and one for each kilometre, in cents, and what is taken off. */
const cars = [
  { CarType: 1, CarTypeName: '经济型', TravelPlatform: 1, first: 1050, further: 195, off: 200 },
  { CarType: 2, CarTypeName: '舒适型', TravelPlatform: 1, first: 1400, further: 265, off: 0 },
  { CarType: 3, CarTypeName: '商务型', TravelPlatform: 1, first: 2300, further: 390, off: 500 },
  { CarType: 1, CarTypeName: '特惠快车', TravelPlatform: 2, first: 900, further: 175, off: 0 },
]
const FIRST_METRES = 3000
/** The longest ride. */
const FARTHEST = 300000

interface Ride {
  OrderId: string
  account: Account
  /** 1 now, 2 at a time that was chosen. */
  type: number
  phase: number
  /** When the phase has begun. */
  since: number
  created: number
  departure: number
  car: (typeof cars)[number]
  price: number
  from: Point
  to: Point
  StartName: string
  EndName: string
  PassengerPhone: string
  driver?: (typeof drivers)[number]
  /** Where the driver was when he took the ride. */
  driverFrom: Point
  hasInvoice?: boolean
}
/** The newest first. */
const rides: Ride[] = []
const ridesOf = (account: Account) => rides.filter(ride => ride.account === account)

const placeOf = (call: Call, name: string): Point => ({
  longitude: call.number(`${name}Longitude`),
  latitude: call.number(`${name}Latitude`),
})

/** Somewhere a few streets away, the same for the same number. */
const nearby = ({ longitude, latitude }: Point, index: number): Point => ({
  longitude: longitude + 0.0035 * Math.sin(index * 2.4 + 1),
  latitude: latitude + 0.003 * Math.cos(index * 1.7 + 1),
})

const heading = (from: Point, to: Point) =>
  (Math.atan2((to.longitude - from.longitude) * Math.cos((to.latitude * Math.PI) / 180), to.latitude - from.latitude) *
    180) /
  Math.PI

/** Where a car is that has driven a share of a way, and where it heads. */
function onWay(way: Point[], share: number) {
  let left = metres(way) * Math.min(1, share)
  for (const [at, to] of way.slice(1).entries()) {
    const from = way[at]
    const length = metres([from, to])
    if (length >= left || at === way.length - 2) {
      const part = length ? Math.min(1, left / length) : 1
      return {
        Latitude: from.latitude + (to.latitude - from.latitude) * part,
        Longitude: from.longitude + (to.longitude - from.longitude) * part,
        Direction: Math.round(heading(from, to) + 360) % 360,
      }
    }
    left -= length
  }
  return { Latitude: way[0].latitude, Longitude: way[0].longitude, Direction: 0 }
}

function driverLocation({ phase, since, from, to, driverFrom }: Ride) {
  if (phase === CALLING || phase > UNPAID) return null
  const share = (now() - since) / (phases[phase].lasts ?? 1)
  if (phase < RIDING) return onWay(wayBetween(driverFrom, from), phase === COMING ? share : 1)
  return onWay(wayBetween(from, to), phase === RIDING ? share : 1)
}

function enter(ride: Ride, phase: number) {
  ride.phase = phase
  ride.since = now()
  if (phase === COMING) ride.driver = drivers[randomInt(drivers.length)]
  const { lasts } = phases[phase]
  // a driver takes a reserved ride half an hour ahead, and waits for its time
  const until = phase === CALLING ? ride.departure - 30 * MINUTE : phase === WAITING ? ride.departure : 0
  if (lasts) later(Math.max(lasts, until - now()), () => ride.phase === phase && enter(ride, phase + 1))
}
/** Does at once what the world outside would do next. */
export const hurry = (ride: Ride) => phases[ride.phase].end && enter(ride, ride.phase + 1)

addAdminGroup('打车', () =>
  rides
    .filter(({ phase }) => phase < UNPAID)
    .map(ride => {
      const { name, end } = phases[ride.phase]
      return {
        id: ride.OrderId,
        text: `${ride.PassengerPhone}：${stamp(ride.departure)} ${ride.StartName} → ${ride.EndName}，${name}`,
        acts: {
          [end!]: () => hurry(ride),
          ...(ride.phase === CALLING && { 无人接单: () => enter(ride, CANCELLED) }),
        },
      }
    }),
)

export const findRide = (account: Account, id: string) =>
  ridesOf(account).find(({ OrderId }) => OrderId === id) ?? refuse('行程不存在')
const rideOf = (call: SignedInCall) => findRide(call.user, call.text('orderId'))
const inProgress = (account: Account, type: number) =>
  ridesOf(account).find(ride => ride.type === type && ride.phase <= UNPAID)

const describe = (ride: Ride) => ({
  OrderId: ride.OrderId,
  OrderState: phases[ride.phase].state,
  OrderStateName: phases[ride.phase].name,
  CancelOrderAction: ride.phase === CALLING,
  StartName: ride.StartName,
  EndName: ride.EndName,
  FromLatitude: ride.from.latitude,
  FromLongitude: ride.from.longitude,
  ToLatitude: ride.to.latitude,
  ToLongitude: ride.to.longitude,
  OrderPayFee: yuan(ride.price),
  DriverInfo: ride.driver ?? null,
})

/** The cars that can be called for a way, with what each costs. */
function estimates(call: Call) {
  const [from, to] = [placeOf(call, 'From'), placeOf(call, 'To')]
  if (!from.latitude || !to.latitude) return []
  const length = metres(wayBetween(from, to))
  if (length > FARTHEST) return []
  return cars.map(car => {
    const further = Math.max(0, length - FIRST_METRES) / 1000
    return { car, price: Math.round((car.first + further * car.further) / 10) * 10 - car.off }
  })
}

/** When a reserved ride begins. */
function departureOf(call: Call) {
  const time = Date.parse(call.text('DepartureTime').replace(' ', 'T'))
  if (!time) refuse('请选择预约时间')
  if (time <= now()) refuse('预约时间已过，请重新选择')
  if (time > now() + 3 * 24 * 60 * MINUTE) refuse('只能预约三天内的行程')
  return time
}

businesses.set(9, call => {
  const ride = findRide(call.user, call.text('orderId').replace(/^pay/, ''))
  const checkUnpaid = () => void (ride.phase === UNPAID || refuse('该行程已支付'))
  checkUnpaid()
  return {
    amount: ride.price,
    title: '打车',
    settle() {
      checkUnpaid()
      enter(ride, PAID)
    },
  }
})

const cities = table.cities
  .filter(({ cityName }) => cityName !== '北京南苑')
  .map(({ cityName: CityName, pinyin, py }) => ({
    CityName,
    CityPinyin: pinyin.toUpperCase(),
    CityShort: py.toUpperCase(),
  }))
const cityList = {
  HotCity: table.hotCity.map(({ cityName: CityName }) => ({ CityName })),
  CityList: [...new Set(cities.map(({ CityPinyin }) => CityPinyin[0]))].sort().map(CityInitials => ({
    CityInitials,
    DataList: cities.filter(({ CityPinyin }) => CityPinyin[0] === CityInitials),
  })),
}

/** Cars with drivers: what they cost, the ride from the call to its end, and the invoice. */
export const rideServices: Controller = {
  'Travel/NearByDriver': signedIn(call => {
    const here = placeOf(call, 'Order')
    const NearByDriverData = Array.from({ length: 6 }, (_, index) => {
      const way = wayBetween(nearby(here, index), nearby(here, index + 3))
      return onWay(way, 0.5)
    })
    return { NearByDriverData }
  }),
  'Travel/GetOrderInProgress': signedIn(call => {
    const ride = inProgress(call.user, call.number('orderType'))
    return ride ? { IsSuccess: true, ...describe(ride), DriverLocation: driverLocation(ride) } : { IsSuccess: false }
  }),
  'Travel/GetOrderInfo': signedIn(call => describe(rideOf(call))),
  'Travel/GetTravelEstimatedPrice': signedIn(call => ({
    EstimatedPriceList: estimates(call).map(({ car: { CarType, CarTypeName, TravelPlatform, off }, price }) => ({
      CarType,
      CarTypeName,
      TravelPlatform,
      Price: yuan(price),
      PreferentialAmount: yuan(off),
    })),
  })),
  'Travel/OrderCar': signedIn(call => {
    const { user } = call
    const type = call.number('OrderType')
    if (![1, 2].includes(type)) refuse('请选择用车时间')
    const open = inProgress(user, type)
    if (open) refuse(open.phase === UNPAID ? '您有待付款的行程，请先付款' : '您有进行中的行程')
    const PassengerPhone = call.text('PassengerPhone')
    if (!isMobile(PassengerPhone)) refuse('请输入正确的手机号')
    const wanted = call.records('CarTypeData')
    const offers = estimates(call).filter(({ car }) =>
      wanted.some(one => one.number('CarType') === car.CarType && one.number('TravelPlatform') === car.TravelPlatform),
    )
    if (!offers.length) refuse('出发地附近暂无可呼叫车辆')
    const created = now()
    const departure = type === 2 ? departureOf(call) : created
    // the first of the drivers to accept gets the ride
    const { car, price } = offers[randomInt(offers.length)]
    const from = placeOf(call, 'From')
    const ride: Ride = {
      OrderId: `t${orderCode(created)}${rides.length}`,
      account: user,
      type,
      phase: CALLING,
      since: created,
      created,
      departure,
      car,
      price,
      from,
      to: placeOf(call, 'To'),
      PassengerPhone,
      driverFrom: nearby(from, rides.length),
      StartName: call.text('StartName'),
      EndName: call.text('EndName'),
    }
    rides.unshift(ride)
    enter(ride, CALLING)
  }),
  'Travel/CancelCallingOrder': signedIn(call => {
    const ride = rideOf(call)
    if (ride.phase === CANCELLED) refuse('行程已取消')
    if (ride.phase !== CALLING) refuse('司机已接单，无法取消')
    enter(ride, CANCELLED)
  }),
  'Travel/GetPayOrder': signedIn(call => {
    const ride = rideOf(call)
    if (ride.phase !== UNPAID) refuse(ride.phase === PAID ? '该行程已支付' : '行程尚未结束')
    return { OrderId: `pay${ride.OrderId}`, PaymentMoney: yuan(ride.price) }
  }),
  'Travel/OrderList': signedIn(call => {
    const rows = ridesOf(call.user)
      .filter(({ phase, hasInvoice }) => call.number('orderQuery') !== 1 || (phase === PAID && !hasInvoice))
      .filter(({ created }) => stamp(created).startsWith(call.text('month')))
      .map(({ OrderId, type, phase, created, car, price, StartName, EndName }) => ({
        OrderId,
        StartName,
        EndName,
        CarTypeName: car.CarTypeName,
        OrderTypeName: type === 2 ? '预约' : '实时',
        OrderStateName: phases[phase].name,
        CreationTime: stamp(created),
        OrderTotalFee: yuan(price),
      }))
    return paged(rows, call)
  }),
  'Travel/Invoice': signedIn(call => {
    const ride = rideOf(call)
    if (ride.phase !== PAID) refuse('行程完成后才能开票')
    if (ride.hasInvoice) refuse('该行程已申请过发票')
    const needed = ['invoiceTitle', 'receiverName', 'receiverPhone', 'email']
    if (call.number('invoiceType') === 1) needed.push('companyTaxNum')
    if (needed.some(name => !call.text(name))) refuse('请完善开票信息')
    ride.hasInvoice = true
  }),
  'Travel/CityList': signedIn(() => cityList),
}
