import { cents, yuan } from '../../src/shell/text/money.ts'
import { addAdminGroup } from '../core/admin.ts'
import { type Call, paged, refuse } from '../core/call.ts'
import { later, now, stamp } from '../core/clock.ts'
import type { TripController } from './controller.ts'
import { findMeal, type Meal, priceOf, runningRent } from './meals.ts'
import { giveBack, hold, type Rider, signedInRider, spend, spendable, type Split } from './riders.ts'
import { batteries, bikes, type Device, findShop, freeDevices, restock } from './shops.ts'

const WAITING = 0
const IN_USE = 2
const FROZEN = 3
const FINISHED = 4

/** An order of an e-bike or a battery. */
export interface RentalOrder {
  id: string
  rider: Rider
  shopId: string
  meal: Meal
  /** 0 and 1 wait for a device, 2 in use, 3 frozen, above that finished. */
  state: number
  /** 1 e-bike, 2 battery, also with an e-bike. */
  dtype: 1 | 2
  /** 2 counts hours, 3 days, 0 months. */
  btype: number
  hours: number
  /** An order of the older pages: the deposit is taken with the device, the rent at the end. */
  paysLater?: boolean
  /** Battery swaps used by such an order. */
  swapped?: number
  /** In cents: rent, deposit and battery swaps, and the balances that paid for them. */
  rent: number
  deposit: number
  swaps: number
  paid: Split
  /** Battery swaps that came with it. */
  times: number
  created: number
  opened?: number
  /** When it was frozen or given back. */
  settled?: number
  /** In cents, once it is frozen or given back. */
  cost?: number
  /** The shop has frozen it by hand, until the rider pays in. */
  isHeld?: boolean
  /** The battery, or the e-bike; an e-bike that comes with a battery stands beside it. */
  device?: Device
  bike?: Device
  /** The vehicle that the rider has linked to the battery. */
  vehicle?: string
}
export const rentalOrders: RentalOrder[] = []

const HOUR = 3600000
/** What an hour beyond the rented time costs, in cents. */
export const overtimeRate = ({ meal, btype }: RentalOrder) =>
  cents(btype === 2 ? meal.hourOver : btype === 3 ? meal.dayOver : (meal.month ?? 0) / 720)
/** What those hours have cost so far. */
function overtime(order: RentalOrder) {
  const over = order.opened ? Math.ceil((now() - order.opened) / HOUR - order.hours) : 0
  return over > 0 ? over * overtimeRate(order) : 0
}
/** Hours that have begun. */
export const hoursUsed = ({ opened = now() }: RentalOrder) => Math.floor((now() - opened) / HOUR) + 1
/** What the rider owes for an order by now. */
const owed = (order: RentalOrder) => (order.paysLater ? runningRent(order.meal, hoursUsed(order)) : overtime(order))
/** What is taken for it: beyond a rent that was paid before no more than the deposit. */
const charged = (order: RentalOrder) => (order.paysLater ? owed(order) : Math.min(owed(order), order.deposit))

function orderRecord(order: RentalOrder) {
  const { meal, created, opened, settled, cost } = order
  return {
    id: order.id,
    uid: order.rider.id,
    mshop: order.shopId,
    shop: order.shopId,
    meal: meal.id,
    state: order.state,
    dtype: order.dtype,
    btype: order.btype,
    service_time: order.hours,
    paymeal: yuan(order.rent),
    meal_paydeposit: yuan(order.deposit),
    number: order.device?.code ?? '',
    mutual_bind_number: order.vehicle ?? (order.bike ? BRAND + order.bike.code : ''),
    batteryType: meal.batteryType ?? '',
    hour: meal.hour ?? '',
    hour_over: meal.hourOver ?? '',
    day: meal.day ?? '',
    day_over: meal.dayOver ?? '',
    week: meal.week ?? '',
    halfmonth: meal.halfmonth ?? '',
    month: meal.month ?? '',
    creattime: stamp(created),
    opentime: opened ? stamp(opened) : '',
    settementtime: settled ? stamp(settled) : '',
    settlementpayment: cost === undefined ? '' : yuan(cost),
  }
}

const isRunning = ({ state }: RentalOrder) => state === IN_USE || state === FROZEN
function ordersOf(rider: Rider) {
  const own = rentalOrders.filter(order => order.rider === rider)
  own.forEach(checkMoney)
  return own
}
/** The order whose device the rider has. */
export const runningOrder = (rider: Rider) => ordersOf(rider).find(isRunning)
/** Battery swaps that are left: those that came with an order, any number where it counts time, or those bought before. */
export const swapsLeft = ({ paysLater, meal, swapped = 0, rider }: RentalOrder) =>
  !paysLater ? rider.frequency : meal.times ? meal.times - swapped : Infinity
export function countSwap(order: RentalOrder) {
  if (order.paysLater) order.swapped = (order.swapped ?? 0) + 1
  else order.rider.frequency--
}
export const orderOf = (rider: Rider, id: string) =>
  ordersOf(rider).find(order => order.id === id) ?? refuse('订单不存在或已取消')
/** The prefix for the brand's e-bikes when they are linked to a battery. */
export const BRAND = 'code-zvqnew'

function orderList(call: Call, token: string) {
  const wanted = (field: string, value: unknown) => !call.text(field) || call.text(field) === String(value)
  const own = ordersOf(signedInRider(token)).filter(
    order => wanted('shop', order.shopId) && wanted('state', order.state) && wanted('type', order.dtype),
  )
  return { records: paged(own, call).List.map(orderRecord), total: own.length }
}

/** The types of the packages that rent out an e-bike, and of those with a battery. */
const BIKE_MEALS = [7, 1]
const BATTERY_MEALS = [8, 9, 2]

/** The devices that the shop can hand out for an order, undefined while it has none free. */
function devicesFor(order: RentalOrder) {
  const free = (devices: Device[]) =>
    freeDevices(devices, order.shopId).find(
      ({ batteryType }) => !batteryType || !order.meal.batteryType || batteryType === order.meal.batteryType,
    )
  const needsBike = order.dtype === 1 || order.meal.type === 9 || order.meal.mold === 2
  const bike = needsBike ? free(bikes) : undefined
  const battery = order.dtype === 2 ? free(batteries) : undefined
  if ((needsBike && !bike) || (order.dtype === 2 && !battery)) return
  return { bike, battery }
}

function bind(order: RentalOrder, { bike, battery }: NonNullable<ReturnType<typeof devicesFor>>) {
  if (order.paysLater) {
    const deposit = cents(order.meal.paydeposit)
    Object.assign(order, { deposit, paid: hold(order.rider, deposit) })
  }
  for (const device of [bike, battery])
    if (device) {
      device.order = order.id
      restock(device)
    }
  Object.assign(order, { device: battery ?? bike, bike: battery && bike, state: IN_USE, opened: now() })
}

/** The rider returns the devices: he pays what he owes and gets the rest of the deposit back. */
function settle(order: RentalOrder) {
  const { rider, rent, deposit, paid, paysLater } = order
  const due = charged(order)
  rider.deposit -= deposit
  giveBack(rider, paid, paysLater ? deposit : deposit - due)
  if (paysLater) spend(rider, Math.min(due, spendable(rider)))
  for (const device of [order.device, order.bike]) if (device) device.order = undefined
  Object.assign(order, { state: FINISHED, settled: now(), cost: rent + due })
}

const freeze = (order: RentalOrder) =>
  Object.assign(order, { state: FROZEN, settled: now(), cost: order.rent + charged(order) })
const thaw = (order: RentalOrder) =>
  Object.assign(order, { state: IN_USE, settled: undefined, cost: undefined, isHeld: false })
/**
 * An order freezes once the rider's money and the deposit don't cover it, and thaws when they do again, unless the shop
 * has frozen it.
 */
function checkMoney(order: RentalOrder) {
  if (!isRunning(order)) return
  const isShort = owed(order) > spendable(order.rider) + order.deposit
  if (isShort && order.state === IN_USE) freeze(order)
  else if (!isShort && order.state === FROZEN && !order.isHeld) thaw(order)
}
/** A shop that has frozen an order waits for money too. */
export function releaseOrders(rider: Rider) {
  for (const order of rentalOrders) if (order.rider === rider) order.isHeld = false
}

/** The shop's actions for an order, for the admin page. */
export function shopActs(order: RentalOrder): Record<string, () => unknown> {
  if (!isRunning(order)) {
    const devices = devicesFor(order)
    if (order.paysLater && cents(order.meal.paydeposit) > spendable(order.rider)) return {}
    return devices ? { 绑定设备: () => bind(order, devices) } : {}
  }
  return {
    归还设备: () => settle(order),
    // those that are paid at their end freeze by themselves
    ...(!order.paysLater &&
      (order.state === FROZEN
        ? { 解冻: () => thaw(order) }
        : { 冻结: () => Object.assign(freeze(order), { isHeld: true }) })),
  }
}

const letPass = (order: RentalOrder, days: number) => () => {
  order.created -= days * 24 * HOUR
  if (order.opened) order.opened -= days * 24 * HOUR
}

/** The shop binds a device by itself after 45 seconds, unless the admin page has done so before. */
function add(order: RentalOrder) {
  rentalOrders.unshift(order)
  later(45000, () => {
    if (order.state === WAITING && rentalOrders.includes(order)) shopActs(order).绑定设备?.()
  })
}

addAdminGroup('租赁订单', () =>
  rentalOrders
    .filter(({ state }) => state < FINISHED)
    .map(order => {
      const thing = order.dtype === 1 ? '租车' : '租电池'
      const acts = shopActs(order)
      const device = Object.keys(acts).length ? order.device?.code : '没有空闲设备，或押金不足'
      const text = [findShop(order.shopId).shopName, order.rider.account.UserName, thing, device]
      return {
        id: order.id,
        text: text.filter(Boolean).join(' · '),
        acts: { ...acts, 过一天: letPass(order, 1), 过一月: letPass(order, 30) },
      }
    }),
)

let last = 0
/** A new id. `mark` is the prefix for its kind of record. */
export const newId = (mark: string) => `${mark}${stamp(now()).replace(/\D/g, '')}${String(++last).padStart(3, '0')}`

/** A rider has one device at a time, or waits for it. */
function riderWithout(call: Call, token: string) {
  const rider = signedInRider(token, call.number('uid'))
  return ordersOf(rider).some(order => order.state < FINISHED) ? refuse('您有未完成的租赁订单') : rider
}
const checkShop = (call: Call, { shopId }: Meal) => shopId === call.text('mshop') || refuse('该店铺没有此套餐')

function prepaid(_: Call, token: string) {
  const rider = signedInRider(token)
  const running = runningOrder(rider)
  return { payment: running ? yuan(owed(running)) : 0, paydeposit: yuan(rider.deposit) }
}

function deleteOrder(call: Call, token: string) {
  const order = orderOf(signedInRider(token), call.text('orderId'))
  const { rider, deposit, paid, times } = order
  if (order.state >= IN_USE) refuse('店铺已绑定设备，无法取消')
  if (rider.frequency < times) refuse('赠送或使用了换电次数，请联系商家取消')
  rider.deposit -= deposit
  rider.frequency -= times
  giveBack(rider, paid)
  rentalOrders.splice(rentalOrders.indexOf(order), 1)
}

export const orders: TripController = {
  '/MealOrderController/OrderList': orderList,
  '/OrderList': orderList,
  '/MealOrderController/DeleteOrder': deleteOrder,
  '/DeleteOrder': deleteOrder,
  '/MealOrderController/Prepaid': prepaid,
  '/Prepaid': prepaid,
  '/CreatMealOrder'(call, token) {
    const rider = riderWithout(call, token)
    const dtype = call.number('dtype') === 1 ? 1 : 2
    const meal = findMeal(call.number('meal'), ...(dtype === 1 ? [1] : [2, 6]))
    checkShop(call, meal)
    add({
      id: newId(''),
      rider,
      shopId: meal.shopId,
      meal,
      state: WAITING,
      dtype,
      btype: 0,
      hours: 0,
      paysLater: true,
      rent: 0,
      deposit: 0,
      swaps: 0,
      paid: { voucher: 0, member: 0, wallet: 0 },
      times: 0,
      created: now(),
    })
  },
  '/UserSettement'(call, token) {
    const order = orderOf(signedInRider(token), call.text('orderId'))
    if (!order.paysLater || order.device?.code !== call.text('number')) refuse('请联系商户申请退单')
    if (order.shopId !== call.text('shop')) refuse(`请到${findShop(order.shopId).shopName}退还`)
    if (order.state === FINISHED) refuse('该电池已退还，订单已完成')
    if (order.state !== IN_USE) refuse('余额不足，订单已冻结，请先充值')
    settle(order)
  },
  '/MealOrderController/CreatMealOrder'(call, token) {
    const rider = riderWithout(call, token)
    const dtype = call.number('dtype') === 1 ? 1 : 2
    const meal = findMeal(call.number('meal'), ...(dtype === 1 ? BIKE_MEALS : BATTERY_MEALS))
    checkShop(call, meal)
    const [btype, hours] = [call.number('btype'), call.number('serviceTime')]
    const rent = cents(priceOf(meal, btype, hours))
    if (rent !== cents(call.text('paymeal'))) refuse('套餐价格已变更，请重新选择')
    const added = call.text('batteryMeal') ? findMeal(call.number('batteryMeal'), 6) : undefined
    const [deposit, swaps] = [cents(meal.paydeposit), cents(added?.price)]
    const order: RentalOrder = {
      id: newId('aft'),
      rider,
      shopId: meal.shopId,
      meal,
      state: WAITING,
      dtype,
      btype,
      hours,
      rent,
      deposit,
      swaps,
      created: now(),
      paid: spend(rider, rent + deposit + swaps),
      times: added?.times ?? 0,
    }
    rider.deposit += deposit
    rider.frequency += order.times
    add(order)
    return orderRecord(order)
  },
  /** The order whose device the rider has, or nothing. */
  '/MealOrderController/equipment'(call, token) {
    const order = runningOrder(signedInRider(token, call.number('id')))
    return order && orderRecord(order)
  },
}
