/*
 * Plays the part of the battery cabinets, with their state in memory. A cabinet doesn't list its
 * batteries: each battery names its place in its door field, as the cabinet's code, a hyphen and
 * the door number. A swap takes two visits, first to an empty door with the old battery and then
 * to a door with a charged one. Opening only notes the rider in the cabinet's open map; serve
 * moves the battery and shuts the door, after a delay or from the admin page.
 */
import { addAdminGroup } from '../core/admin.ts'
import { type Call, refuse } from '../core/call.ts'
import { later, now } from '../core/clock.ts'
import type { TripController } from './controller.ts'
import { chargeOf, stateOf } from './devices.ts'
import { rentalOrders, runningOrder, swapsLeft } from './orders.ts'
import { type Rider, signedInRider } from './riders.ts'
import { batteries, BATTERY_TYPES, cabinets as cabinetRows, type Device } from './shops.ts'

/** A swap cabinet with numbered doors, most of which hold a charged battery. */
interface Cabinet {
  code: string
  shopId: string
  doors: number
  /**
   * Toggled on the admin page. An offline cabinet is refused by reached, but findCabinet still
   * finds it.
   */
  isOnline: boolean
  /** The open doors, and who opened them. */
  open: Map<number, { rider: Rider }>
}

const SMALL = 12
const LARGE = 16
/** The initial charges of the batteries of each type. */
const CHARGES = [100, 86, 38]

const cabinets = cabinetRows.map(([code, shopId], index): Cabinet => {
  // Each charge fills a block of four doors, and the type gives the place in it: at = 1 and type =
  // 2 make door 1 * 4 + 2 + 1 = 7, with a charge of 86.
  for (const [at, charge] of CHARGES.entries())
    for (const [type, batteryType] of BATTERY_TYPES.entries()) {
      // every fourth door is free for returned batteries
      const door = `${code}-${at * 4 + type + 1}`
      // The digits keep the codes apart: type 2, at 1 and the first cabinet end in '020601'.
      const battery = { code: `BT${batteryType.slice(0, 2)}0${type}0${at + 5}0${index + 1}`, shopId, batteryType, door }
      batteries.push(battery)
      Object.assign(stateOf(battery), { charge })
    }
  // The second cabinet is the large one.
  return { code, shopId, doors: index === 1 ? LARGE : SMALL, isOnline: true, open: new Map() }
})

const findCabinet = (code: string) => cabinets.find(cabinet => cabinet.code === code) ?? refuse('设备不存在')
/** The cabinet that a call names, if it is online. */
function reached(call: Call, field = 'deviceBindNumber') {
  const cabinet = findCabinet(call.text(field))
  return cabinet.isOnline ? cabinet : refuse('设备已离线!')
}
/**
 * The number must follow the hyphen exactly as in door, since the whole string is compared.
 */
const inside = ({ code }: Cabinet, door: number) => batteries.find(battery => battery.door === `${code}-${door}`)

/** The number of a battery's tag, which the door senses; it isn't that of the battery. 0 for none. */
const tagOf = (battery?: Device) => (battery ? `${7000 + batteries.indexOf(battery)}` : '0')

const MINUTE = 60000
/** A cabinet charges a battery by one percent a minute. */
const powerOf = (battery: Device) =>
  Math.min(100, chargeOf(battery) + Math.floor((now() - stateOf(battery).time) / MINUTE))
const move = (battery: Device, door?: string) => {
  // The charge has to be worked out before the time and the door change. Behind a door powerOf
  // adds the minutes since the old time, so 86 after 20 minutes gives 100, not 106; outside,
  // chargeOf alone counts. The new time then starts the next count.
  Object.assign(stateOf(battery), { charge: battery.door ? powerOf(battery) : chargeOf(battery), time: now() })
  battery.door = door
}

/** The rider takes the battery behind an open door, or returns his own, and shuts the door. */
function serve(cabinet: Cabinet, door: number) {
  const battery = inside(cabinet, door)
  // The door must be open, as the rider is read from its entry. That has to happen before the
  // entry is deleted below.
  const own = runningOrder(cabinet.open.get(door)!.rider)?.device
  // A battery behind the door leaves it. An empty door takes the rider's own battery, unless that
  // one is already behind a door; otherwise the door just shuts.
  if (battery) move(battery)
  else if (own && !own.door) move(own, `${cabinet.code}-${door}`)
  cabinet.open.delete(door)
}

const AT_THE_DOOR = 10000
function open(cabinet: Cabinet, door: number, rider: Rider) {
  // A new object for each opening. If the door was shut and opened again within the ten seconds,
  // the old timer finds another visit and leaves the door alone.
  const visit = { rider }
  cabinet.open.set(door, visit)
  later(AT_THE_DOOR, () => cabinet.open.get(door) === visit && serve(cabinet, door))
  return { lockNumber: door }
}

/** The rider's battery order. The cabinets' API knows him by his id alone. */
function orderAt(call: Call) {
  // An order of any state leads to the rider; runningOrder then has to find the current one.
  const { rider } = rentalOrders.find(({ rider }) => rider.id === call.number('userId')) ?? refuse('您没有租用电池')
  const order = runningOrder(rider)
  // The result is a copy whose device is known to be set. Changing its fields doesn't change the
  // order.
  return order?.device?.batteryType ? { ...order, device: order.device } : refuse('您没有租用电池')
}

const doorList = (cabinet: Cabinet, doors: number) =>
  Array.from({ length: doors }, (_, at) => {
    // Doors are numbered from 1, array positions from 0.
    const battery = inside(cabinet, at + 1)
    return {
      lockNumber: at + 1,
      batteryNumber: battery?.code ?? '',
      batteryPower: battery ? powerOf(battery) : 0,
      batteryType: battery?.batteryType ?? '',
    }
  })

export const cabinetController: TripController = {
  '/device/selectByDeviceNo'(call) {
    const { code, shopId, doors } = findCabinet(call.text('deviceNo'))
    return { deviceNo: code, deviceShopId: shopId, deviceNum: doors }
  },
  '/deviceUp/upDevice'(call, token) {
    // Both results are dropped; an unknown device number is still refused.
    signedInRider(token, call.number('uid'))
    findCabinet(call.text('deviceNo'))
  },
  '/tlApi/selectDeviceState': call => ({ deviceState: findCabinet(call.text('deviceBindNumber')).isOnline ? 1 : 0 }),
  '/tlApi/getDeviceBoxList': call => doorList(reached(call), SMALL),
  '/tlApi/getNewDeviceBoxList'(call) {
    const cabinet = reached(call)
    // Lists all 16 doors of the large cabinet, where '/tlApi/getDeviceBoxList' stops at 12.
    return doorList(cabinet, cabinet.doors)
  },
  '/tlApi/openEmptyCabinet'(call) {
    const cabinet = reached(call)
    const order = orderAt(call)
    const { rider, device } = order
    // A battery with a door has already been returned, so the rider should now choose a charged
    // one.
    if (device.door) refuse('您的电池已归还，请选择可借电池')
    if (!swapsLeft(order)) refuse('您的换电次数为0，请先购买')
    const doors = Array.from({ length: cabinet.doors }, (_, at) => at + 1)
    // Takes the lowest free number. A door that is open is passed over although nothing is inside,
    // because another rider may be about to use it.
    const free = doors.find(door => !inside(cabinet, door) && !cabinet.open.has(door))
    return open(cabinet, free ?? refuse('没有空的柜门，请到其他设备换电'), rider)
  },
  '/tlApi/openLock'(call) {
    const cabinet = reached(call, 'deviceNumber')
    const { rider, device } = orderAt(call)
    const door = call.number('lockNumber')
    const battery = inside(cabinet, door)
    // The old battery has to be behind a door before a charged one is released, and the new one
    // must be of the same type.
    if (battery && !device.door) refuse('请先归还电池')
    if (battery && battery.batteryType !== device.batteryType) refuse(`请选择${device.batteryType}电池`)
    return open(cabinet, door, rider)
  },
  '/tlApi/isCloseLock'(call) {
    const cabinet = reached(call)
    const door = call.number('lockNumber')
    // an open door senses nothing
    if (cabinet.open.has(door)) return { lockState: 0, idCardNumber: null }
    // A shut door reports the tag of what is inside, or '0' when empty. Tags come from the
    // position in batteries, so the fourth battery has '7003', and that list must keep its order.
    return { lockState: 1, idCardNumber: tagOf(inside(cabinet, door)) }
  },
}

addAdminGroup('换电柜', () =>
  cabinets.flatMap(cabinet => [
    {
      id: cabinet.code,
      text: `${cabinet.code} · ${cabinet.isOnline ? '在线' : '离线'}`,
      acts: { [cabinet.isOnline ? '断网' : '恢复在线']: () => (cabinet.isOnline = !cabinet.isOnline) },
    },
    ...[...cabinet.open.keys()].map(door => ({
      id: `${cabinet.code}-${door}`,
      text: `${cabinet.code} · ${door}号门开着`,
      acts: {
        // Does at once what the timer would do. The entry is then gone, so the timer finds nothing
        // left to serve.
        [inside(cabinet, door) ? '取走电池并关门' : '放入电池并关门']: () => serve(cabinet, door),
        // Shuts the door without moving a battery, which also cancels the pending visit.
        原样关门: () => cabinet.open.delete(door),
      },
    })),
  ]),
)
