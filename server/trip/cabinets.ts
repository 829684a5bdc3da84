import { refuse, type Call } from '../core/call.ts'
import { later, now } from '../core/clock.ts'
import { addAdminGroup } from '../core/admin.ts'
import { chargeOf, stateOf } from './devices.ts'
import type { TripController } from './controller.ts'
import { rentalOrders, runningOrder, swapsLeft } from './orders.ts'
import { signedInRider, type Rider } from './riders.ts'
import { batteries, BATTERY_TYPES, cabinets, type Device } from './shops.ts'

/** A locker of numbered doors, with a charged battery behind most of them. */
interface Cabinet {
  code: string
  shopId: string
  doors: number
  isOnline: boolean
  /** The doors that stand open, and who opened them. */
  open: Map<number, { rider: Rider }>
}

const SMALL = 12
const LARGE = 16
/** How full the batteries of each type are at first. */
const CHARGES = [100, 86, 38]

const lockers = cabinets.map(([code, shopId], index): Cabinet => {
  for (const [at, charge] of CHARGES.entries())
    for (const [type, batteryType] of BATTERY_TYPES.entries()) {
      // every fourth door is free for a battery that comes back
      const door = `${code}-${at * 4 + type + 1}`
      const battery = { code: `BT${batteryType.slice(0, 2)}0${type}0${at + 5}0${index + 1}`, shopId, batteryType, door }
      batteries.push(battery)
      Object.assign(stateOf(battery), { charge })
    }
  return { code, shopId, doors: index === 1 ? LARGE : SMALL, isOnline: true, open: new Map() }
})

const findLocker = (code: string) => lockers.find(locker => locker.code === code) ?? refuse('设备不存在')
/** A cabinet that hears the call. */
function reached(call: Call, field = 'deviceBindNumber') {
  const locker = findLocker(call.text(field))
  return locker.isOnline ? locker : refuse('设备已离线!')
}
const inside = ({ code }: Cabinet, door: number) => batteries.find(battery => battery.door === `${code}-${door}`)

/** A door feels the tag of a battery, which has a number of its own; 0 for none. */
const tagOf = (battery?: Device) => (battery ? `${7000 + batteries.indexOf(battery)}` : '0')

const MINUTE = 60000
/** A cabinet charges a battery by one percent a minute. */
const powerOf = (battery: Device) =>
  Math.min(100, chargeOf(battery) + Math.floor((now() - stateOf(battery).time) / MINUTE))
const move = (battery: Device, door?: string) => {
  Object.assign(stateOf(battery), { charge: battery.door ? powerOf(battery) : chargeOf(battery), time: now() })
  battery.door = door
}

/** The rider does by an open door what he came for, and shuts it. */
function serve(locker: Cabinet, door: number) {
  const battery = inside(locker, door)
  const own = runningOrder(locker.open.get(door)!.rider)?.device
  if (battery) move(battery)
  else if (own && !own.door) move(own, `${locker.code}-${door}`)
  locker.open.delete(door)
}

const AT_THE_DOOR = 10000
function open(locker: Cabinet, door: number, rider: Rider) {
  const visit = { rider }
  locker.open.set(door, visit)
  later(AT_THE_DOOR, () => locker.open.get(door) === visit && serve(locker, door))
  return { lockNumber: door }
}

/** The battery order of somebody who stands before a cabinet. It knows him by his number alone. */
function orderAt(call: Call) {
  const { rider } = rentalOrders.find(({ rider }) => rider.id === call.number('userId')) ?? refuse('您没有租用电池')
  const order = runningOrder(rider)
  return order?.device?.batteryType ? { ...order, device: order.device } : refuse('您没有租用电池')
}

const doorList = (locker: Cabinet, doors: number) =>
  Array.from({ length: doors }, (_, at) => {
    const battery = inside(locker, at + 1)
    return {
      lockNumber: at + 1,
      batteryNumber: battery?.code ?? '',
      batteryPower: battery ? powerOf(battery) : 0,
      batteryType: battery?.batteryType ?? '',
    }
  })

export const cabinetController: TripController = {
  '/device/selectByDeviceNo'(call) {
    const { code, shopId, doors } = findLocker(call.text('deviceNo'))
    return { deviceNo: code, deviceShopId: shopId, deviceNum: doors }
  },
  '/deviceUp/upDevice'(call, token) {
    signedInRider(token, call.number('uid'))
    findLocker(call.text('deviceNo'))
  },
  '/tlApi/selectDeviceState': call => ({ deviceState: findLocker(call.text('deviceBindNumber')).isOnline ? 1 : 0 }),
  '/tlApi/getDeviceBoxList': call => doorList(reached(call), SMALL),
  '/tlApi/getNewDeviceBoxList'(call) {
    const locker = reached(call)
    return doorList(locker, locker.doors)
  },
  '/tlApi/openEmptyCabinet'(call) {
    const locker = reached(call)
    const order = orderAt(call)
    const { rider, device } = order
    if (device.door) refuse('您的电池已归还，请选择可借电池')
    if (!swapsLeft(order)) refuse('您的换电次数为0，请先购买')
    const doors = Array.from({ length: locker.doors }, (_, at) => at + 1)
    const free = doors.find(door => !inside(locker, door) && !locker.open.has(door))
    return open(locker, free ?? refuse('没有空的柜门，请到其他设备换电'), rider)
  },
  '/tlApi/openLock'(call) {
    const locker = reached(call, 'deviceNumber')
    const { rider, device } = orderAt(call)
    const door = call.number('lockNumber')
    const battery = inside(locker, door)
    if (battery && !device.door) refuse('请先归还电池')
    if (battery && battery.batteryType !== device.batteryType) refuse(`请选择${device.batteryType}电池`)
    return open(locker, door, rider)
  },
  '/tlApi/isCloseLock'(call) {
    const locker = reached(call)
    const door = call.number('lockNumber')
    // an open door feels nothing
    if (locker.open.has(door)) return { lockState: 0, idCardNumber: null }
    return { lockState: 1, idCardNumber: tagOf(inside(locker, door)) }
  },
}

addAdminGroup('换电柜', () =>
  lockers.flatMap(locker => [
    {
      id: locker.code,
      text: `${locker.code} · ${locker.isOnline ? '在线' : '离线'}`,
      acts: { [locker.isOnline ? '断网' : '恢复在线']: () => (locker.isOnline = !locker.isOnline) },
    },
    ...[...locker.open.keys()].map(door => ({
      id: `${locker.code}-${door}`,
      text: `${locker.code} · ${door}号门开着`,
      acts: {
        [inside(locker, door) ? '取走电池并关门' : '放入电池并关门']: () => serve(locker, door),
        原样关门: () => locker.open.delete(door),
      },
    })),
  ]),
)
