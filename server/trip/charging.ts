import { yuan } from '../../src/shell/text/money.ts'
import { addAdminGroup } from '../core/admin.ts'
import { paged, refuse } from '../core/call.ts'
import { later, now, stamp } from '../core/clock.ts'
import type { TripController } from './controller.ts'
import { chargeOf, stateOf } from './devices.ts'
import { newId, runningOrder } from './orders.ts'
import { type Rider, signedInRider } from './riders.ts'
import { type Device, findShop, piles as pileRows } from './shops.ts'

const OFF = -1
const READY = 0
const CONNECTED = 1
const BUSY = 2
const ENDED = 3
const BROKEN = 4
const words: Record<number, string> = {
  [OFF]: '离线',
  [READY]: '空闲',
  [CONNECTED]: '已连接电池',
  [BUSY]: '充电中',
  [ENDED]: '充电结束',
  [BROKEN]: '故障',
}

interface Pile {
  code: string
  name: string
  shopId: string
  state: number
  /** The latest charge, until the gun is unplugged. */
  charge?: Charge
  /** A battery will be connected soon. */
  isAwaited?: boolean
}
const piles = pileRows.map(([code, shopId, name]): Pile => ({ code, name, shopId, state: READY }))
export const findPile = (code: string) => piles.find(pile => pile.code === code) ?? refuse('充电桩不存在')

interface Charge {
  id: string
  rider: Rider
  pile: Pile
  started: number
  /** The charge of the battery at the start, in percent. */
  from: number
  /** The rented battery; missing when the rider charges his own. */
  battery?: Device
  /** When it ended, the seconds for which the current flowed, and the cost in cents. */
  ended?: number
  seconds?: number
  cost?: number
  /** The seconds in the last report of the pile. */
  told?: number
  /** How many reports the pile still sends after the end. */
  reports: number
}
const charges: Charge[] = []
const RUNNING = 2
const FINISHED = 5

/** In cents: what a start costs, and each second of current. */
const START = 200
const RATE = 2
/** The seconds and kilowatt hours for one percent. */
const SECONDS = 3
const ENERGY = 0.012
/** In cents: the least balance of the charging card for a start. */
const LEAST = 1000

/** The current flows until the battery is full or the card is empty. */
function secondsOf({ started, from, rider, seconds }: Charge) {
  const passed = Math.floor((now() - started) / 1000)
  return seconds ?? Math.min(passed, (100 - from) * SECONDS, Math.floor((rider.energy - START) / RATE))
}
const costOf = (charge: Charge) => charge.cost ?? START + RATE * secondsOf(charge)
const levelOf = (charge: Charge) => charge.from + Math.floor(secondsOf(charge) / SECONDS)
const hasStopped = (charge: Charge) => secondsOf(charge) < Math.floor((now() - charge.started) / 1000)

const AT_THE_PILE = 10000
/** Batteries are connected, and disconnected after the charge. */
function connect(pile: Pile) {
  pile.isAwaited = false
  if (pile.state === READY) pile.state = CONNECTED
}
function disconnect(pile: Pile) {
  if (pile.state === CONNECTED || pile.state === ENDED) Object.assign(pile, { state: READY, charge: undefined })
}

/** Ends a charge. `seconds` are paid for, by default all until now. */
function end(charge: Charge, seconds = secondsOf(charge)) {
  if (charge.ended) return
  const { rider, pile, battery } = charge
  charge.seconds = seconds
  Object.assign(charge, { cost: costOf(charge), ended: now() })
  rider.energy -= charge.cost!
  if (battery) Object.assign(stateOf(battery), { charge: levelOf(charge), time: now() })
  pile.state = ENDED
  later(AT_THE_PILE, () => disconnect(pile))
}

const chargeRecord = (charge: Charge) => ({
  id: charge.id,
  uid: charge.rider.id,
  pile_no: charge.pile.code,
  shop_name: findShop(charge.pile.shopId).shopName,
  status: charge.ended ? FINISHED : RUNNING,
  price: yuan(RATE),
  duration: secondsOf(charge),
  start_time: stamp(charge.started),
  end_time: charge.ended ? stamp(charge.ended) : '',
  pay: yuan(costOf(charge)),
})

const seconds = () => Math.floor(now() / 1000)
/** What the pile measures. */
function report(charge: Charge) {
  const { battery, rider } = charge
  charge.told = secondsOf(charge)
  const level = levelOf(charge)
  const volts = parseInt(battery?.batteryType ?? '60')
  return {
    status: charge.ended ? 3 : hasStopped(charge) ? 2 : 1,
    timestamp: seconds(),
    usedMin: secondsOf(charge),
    TotalKPH: Number((secondsOf(charge) * (ENERGY / SECONDS)).toFixed(3)),
    batteryInfo: {
      batteryCode: battery?.code ?? `ZY${rider.id}`,
      SOC: level,
      SOH: 98,
      Loop: 126,
      Voltage: (volts * (1 + level / 700)).toFixed(1),
      InElecFlow: hasStopped(charge) ? 0 : 8.2,
      Temperature: `${27 + (level % 3)},29,28`,
      MosTemperature: 33,
    },
  }
}

const ownCharge = (pile: Pile, rider: Rider) =>
  pile.charge?.rider === rider ? pile.charge : refuse('该充电桩没有您的充电订单')

export const charging: TripController = {
  '/OrderChargeController/getPileState'(call) {
    const pile = findPile(call.text('pileNo'))
    // a user who opens the page of a pile is about to connect his battery
    if (pile.state === READY && !pile.isAwaited) {
      pile.isAwaited = true
      later(AT_THE_PILE, () => connect(pile))
    }
    const shop = findShop(pile.shopId)
    return {
      body: { status: pile.state, timestamp: seconds() },
      MerchantMeal: { shop: shop.shopId, dayOver: yuan(START) },
      OrderCharge: pile.state === BUSY ? (pile.charge ? chargeRecord(pile.charge) : { uid: 0 }) : null,
      merchantDeviceVo: {
        deviceNo: pile.code,
        deviceName: pile.name,
        deviceShopName: shop.shopName,
        deviceShopUserPhone: shop.shopUserPhone,
      },
    }
  },
  '/OrderChargeController/startCharging'(call, token) {
    const rider = signedInRider(token, call.number('uid'))
    const pile = findPile(call.text('pileNo'))
    if (charges.some(charge => charge.rider === rider && !charge.ended)) refuse('您有一笔正在充电的订单')
    if (pile.state !== CONNECTED) refuse(pile.state === BUSY ? '有人在充电，请排队充电！' : '充电桩未连接电池')
    if (rider.energy < LEAST) refuse('充电卡余额不足10元，请先充值')
    const battery = runningOrder(rider)?.device
    const rented = battery?.batteryType && !battery.door ? battery : undefined
    const charge: Charge = {
      id: newId('cd'),
      rider,
      pile,
      started: now(),
      reports: 1,
      battery: rented,
      from: rented ? chargeOf(rented) : 35,
    }
    charges.unshift(charge)
    Object.assign(pile, { state: BUSY, charge })
    return chargeRecord(charge)
  },
  '/OrderChargeController/getPileChargeData'(call, token) {
    const charge = ownCharge(findPile(call.text('pileNo')), signedInRider(token))
    if (charge.ended && --charge.reports < 0) refuse('充电已结束')
    return { body: report(charge) }
  },
  '/OrderChargeController/endCharging'(call, token) {
    const charge = ownCharge(findPile(call.text('pileNo')), signedInRider(token))
    if (charge.ended) refuse('充电已结束')
    // the rider pays what the last report said
    end(charge, charge.told)
  },
  '/OrderChargeController/OrderList'(call, token) {
    const rider = signedInRider(token)
    const own = charges.filter(
      charge => charge.rider === rider && call.number('state') === (charge.ended ? FINISHED : RUNNING),
    )
    return { records: paged(own, call).List.map(chargeRecord), total: own.length }
  },
}

/** What can happen to a pile from outside the app. */
export function pileActs(pile: Pile): Record<string, () => unknown> {
  const { state, charge } = pile
  const turn = (next: number) => () => {
    if (charge) end(charge)
    pile.state = next
    if (next === READY) pile.charge = undefined
  }
  if (state === OFF) return { 恢复在线: turn(READY) }
  if (state === BROKEN) return { 修好: turn(READY) }
  return {
    ...(state === READY && { 连接电池: () => connect(pile), 别人充电: turn(BUSY) }),
    ...((state === CONNECTED || state === ENDED) && { 拔下充电枪: () => disconnect(pile) }),
    ...(state === BUSY &&
      (charge ? { 充满: () => (charge.started -= (100 - levelOf(charge)) * SECONDS * 1000) } : { 充完: turn(ENDED) })),
    故障: turn(BROKEN),
    断网: turn(OFF),
  }
}

addAdminGroup('充电桩', () =>
  piles.map(pile => ({
    id: pile.code,
    text: `${pile.code} · ${pile.name} · ${words[pile.state]}`,
    acts: pileActs(pile),
  })),
)
