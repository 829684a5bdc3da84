/*
 * Answers the app's questions and commands about batteries and bikes from simulated states kept in
 * memory. A device's state is created on its first use, and from then on the same object is handed
 * out, so lock commands, battery swaps and the admin acts work by changing it in place. The charge
 * is worked out on each read from the last measurement. Commands depend on the link between a
 * device and the rider's running order, which a swap moves from one battery to the other.
 */
import gcoord from 'gcoord'
import { addAdminGroup } from '../core/admin.ts'
import { type Call, refuse } from '../core/call.ts'
import { now, stamp } from '../core/clock.ts'
import type { TripController } from './controller.ts'
import { runningRent } from './meals.ts'
import {
  BRAND,
  countSwap,
  hoursUsed,
  orderOf,
  overtimeRate,
  type RentalOrder,
  runningOrder,
  swapsLeft,
} from './orders.ts'
import { signedInRider, spendable } from './riders.ts'
import { batteries, bikes, type Device, findShop } from './shops.ts'

/** The state that a device reports. */
interface DeviceState {
  /** A battery that is off takes commands only by Bluetooth. */
  online: 'on' | 'run' | 'off'
  hasBluetooth: boolean
  isLocked: boolean
  /** The charge in percent, and when it was measured. */
  charge: number
  time: number
  longitude: number
  latitude: number
}

const states = new Map<Device, DeviceState>()
/** At first a device is locked, near its shop. */
export function stateOf(device: Device) {
  const shop = findShop(device.shopId)
  // Spreads the devices by the number at the end of their code. For 000040, 40 % 37 is 3, so the
  // offset is 0.0003 degrees and the first charge 96 - 3 / 2 = 94.5 percent. The remainder is at
  // most 36, which keeps the first charge at 78 or more.
  const off = (parseInt(device.code.slice(-6)) % 37) / 10000
  if (!states.has(device))
    states.set(device, {
      online: 'on',
      hasBluetooth: true,
      isLocked: true,
      charge: 96 - (off * 10000) / 2,
      time: now(),
      longitude: Number(shop.shopLongtitude) + off,
      latitude: Number(shop.shopLatitude) - off / 2,
    })
  return states.get(device)!
}

const HOUR = 3600000
const LOWEST = 12
/** A rented battery loses three percent an hour. */
export const chargeOf = (device: Device) => {
  // The stored charge isn't counted down, so charge and time belong together: 90 percent measured
  // four hours ago reads 78 on a rented battery. Without an order the time doesn't matter.
  const { charge, time } = stateOf(device)
  return Math.max(LOWEST, Math.round(charge - (device.order ? ((now() - time) / HOUR) * 3 : 0)))
}

/** Devices report their location in the coordinates of another map. */
function placeOf(device: Device) {
  const { longitude, latitude } = stateOf(device)
  const [lng, lat] = gcoord.transform([longitude, latitude], gcoord.GCJ02, gcoord.BD09)
  return { lat: lat.toFixed(6), lng: lng.toFixed(6) }
}

const findBattery = (code: string) =>
  batteries.find(battery => battery.code === code) ?? refuse('未找到该电池，请确认二维码')
export const findBike = (code: string) =>
  bikes.find(bike => bike.code === code.replace(BRAND, '')) ?? refuse('未找到该车辆，请确认二维码')

const batteryRecord = (battery: Device) => {
  const { online, hasBluetooth } = stateOf(battery)
  return {
    batteryId: battery.code,
    batteryType: battery.batteryType,
    electricity: chargeOf(battery),
    mileage: Math.round(chargeOf(battery) * 0.6),
    speed: online === 'run' ? 18 : 0,
    temp: 28,
    online,
    bluetooth: hasBluetooth ? 1 : 0,
    batteryUpdateTime: stamp(now() - 4 * 60000),
    ...placeOf(battery),
    batteryLabel: 1,
    batterySourceType: battery.order ? 1 : 2,
    // fits every vehicle
    isNormal: 0,
    pleasant: 1,
  }
}

/** The state of a device that takes a command; only the rider who rents it can send one. */
function commanded(code: string, token: string, find: (code: string) => Device) {
  const device = find(code)
  const order = runningOrder(signedInRider(token))
  if (!order || device.order !== order.id) refuse('您没有租用该设备')
  if (order.state === 3) refuse('订单已冻结，请联系店铺')
  if (stateOf(device).online === 'off') refuse('设备离线，请稍后再试')
  // This is the live state, so the caller carries out the command by assigning to it.
  return stateOf(device)
}

const LONGEST = 365 * 24
/** The end of the rented time, and for how many hours the rider's money lasts. A started hour counts in full. */
function endOf(order: RentalOrder) {
  if (order.paysLater) {
    const used = hoursUsed(order)
    let duration = 0
    // Tries one more hour until the rent exceeds the money. With nothing used, 500 cents and 150
    // an hour, three hours cost 450 and four cost 600, so the result is 4. The limit ends the loop
    // for battery swaps, whose rent doesn't grow with time.
    while (duration < LONGEST && runningRent(order.meal, used + duration) <= spendable(order.rider)) duration++
    return { date: stamp(now() + duration * HOUR), duration }
  }
  // The time of an order that hasn't been opened yet is counted from now.
  const end = (order.opened ?? now()) + order.hours * HOUR
  // Falls back to 1 because a rate of 0 would divide by zero below. With half an hour left and 700
  // cents at a rate of 350, 0.5 + 2 is rounded up to 3 hours. After the end the first part is
  // negative and takes off the hours overrun.
  const rate = overtimeRate(order) || 1
  return { date: stamp(end), duration: Math.ceil((end - now()) / HOUR + spendable(order.rider) / rate) }
}

const expiry = (call: Call, token: string) => endOf(orderOf(signedInRider(token), call.text('orderId')))

export const devices: TripController = {
  '/battery/selectByBatteryId': call => batteryRecord(findBattery(call.text('batteryId'))),
  '/battery/batteryRecord'(call, token) {
    commanded(call.text('batteryId'), token, findBattery).isLocked = call.number('type') === 2
  },
  '/bike/getBikePosition'(call) {
    const bike = findBike(call.text('scanCode'))
    const { isLocked, online } = stateOf(bike)
    const speed = !isLocked && online === 'run' ? 18 : 0
    // A bike that runs is reported as on, and only its speed tells the difference. A locked one
    // has speed 0 even in the state run.
    return [{ ...placeOf(bike), online: online === 'off' ? online : 'on', speed, hbTime: stamp(now() - 20000) }]
  },
  '/bike/getUnlocking'(call, token) {
    commanded(call.text('scanCode'), token, findBike).isLocked = false
  },
  '/bike/getShut'(call, token) {
    commanded(call.text('scanCode'), token, findBike).isLocked = true
  },
  '/MealOrderController/expiryTime': expiry,
  '/Remaining': expiry,
  '/DevicePower'(call, token) {
    // Naming an order isn't enough: its device must also belong to the rider's running order,
    // which commanded checks.
    const { device } = orderOf(signedInRider(token), call.text('orderId'))
    const isOn = call.flag('power')
    commanded(device?.code ?? '', token, findBike).isLocked = !isOn
    return { msg: isOn ? '开锁成功' : '锁车成功' }
  },
  /** Gives the rider another battery. The old one takes its place at the shop. */
  '/RelationBattery'(call, token) {
    const rider = signedInRider(token)
    const order = runningOrder(rider)
    if (!order?.device?.batteryType) refuse('您没有租用电池')
    const battery = findBattery(call.text('deviceid'))
    if (battery.order) refuse('该电池已被租用，请选择其他电池')
    if (battery.batteryType !== order.device.batteryType) refuse(`请选择${order.device.batteryType}电池`)
    if (!swapsLeft(order)) refuse('您的换电次数为0，请先购买')
    // The refusals come before this line because nothing below is undone: a swap counted earlier
    // would be lost when the battery turns out to be unsuitable.
    countSwap(order)
    const old = order.device
    Object.assign(old, { order: undefined, shopId: battery.shopId })
    Object.assign(stateOf(old), { charge: chargeOf(old), time: now(), isLocked: true })
    battery.order = order.id
    order.device = battery
    // The loss of charge starts now. With the old time, a battery that stood at the shop for ten
    // hours would drop by thirty percent at once.
    Object.assign(stateOf(battery), { time: now(), isLocked: false })
  },
  '/Parsing/switchRecord'(call, token) {
    const battery = findBattery(call.text('battery'))
    if (battery.order !== runningOrder(signedInRider(token))?.id) refuse('您没有租用该电池')
    stateOf(battery).isLocked = call.number('type') === 2
  },
  '/Parsing/firstParameter': (_, token) => void signedInRider(token),
}

addAdminGroup('租出的设备', () =>
  [...batteries, ...bikes]
    .filter(device => device.order)
    .map(device => {
      const state = stateOf(device)
      const words = { on: '在线', run: '运动中', off: '离线' }
      const turn = (online: DeviceState['online']) => () => (state.online = online)
      const text = [device.code, words[state.online], `${chargeOf(device)}%`, state.isLocked ? '已锁' : '未锁']
      return {
        id: device.code,
        text: text.join(' · '),
        acts: {
          ...(state.online === 'off' ? { 恢复在线: turn('on') } : { 离线: turn('off'), 行驶: turn('run') }),
          [state.hasBluetooth ? '去掉蓝牙' : '加上蓝牙']: () => (state.hasBluetooth = !state.hasBluetooth),
          电量用尽: () => Object.assign(state, { charge: LOWEST, time: now() }),
        },
      }
    }),
)
