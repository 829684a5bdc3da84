import { randomUUID } from 'node:crypto'
import { perUser } from '../core/accounts.ts'
import { type Call, refuse } from '../core/call.ts'
import { now } from '../core/clock.ts'
import { storeFile } from '../core/files.ts'
import type { TripController } from './controller.ts'
import { findBike } from './devices.ts'
import { orderOf } from './orders.ts'
import { signedInRider } from './riders.ts'

/** A rider's own vehicle: its plate number and a picture of the plate. */
interface Vehicle {
  id: string
  number: string
  url: string
}
const garage = perUser((): { vehicle?: Vehicle } => ({}))

/** Links a vehicle to a battery: the rider's own, or an e-bike of the brand, which then takes his commands. */
function link(call: Call, token: string) {
  const rider = signedInRider(token)
  const order = orderOf(rider, call.text('orderId'))
  if (!order.device?.batteryType) refuse('该订单没有电池')
  const id = call.text('Device')
  if (id && garage(rider.account).vehicle?.id === id) return void (order.vehicle = id)
  const bike = findBike(id)
  if (bike.order && bike.order !== order.id) refuse('该车辆已被他人关联')
  if (order.bike && order.bike !== bike) refuse('您的电池已关联其他车辆')
  bike.order = order.id
  order.bike = bike
  order.vehicle = undefined
}

export const vehicles: TripController = {
  '/MemberVirtual/selectMemberVirtualByUserId': (call, token) =>
    garage(signedInRider(token, call.number('userId')).account).vehicle,
  /** Takes no token: the picture counts once a rider registers his vehicle with it. */
  async '/MemberVirtual/uploadImage'(call) {
    const key = `Upload/Image/Plate/${randomUUID()}`
    await storeFile(key, call.get('image'))
    return key
  },
  '/MemberVirtual/addMemberVirtual'(call, token) {
    const { account } = signedInRider(token, call.number('userId'))
    const [number, url] = [call.text('number'), call.text('url')]
    if (!number || !url) refuse('请上传车牌照片并填写车牌号码')
    return (garage(account).vehicle = { id: String(now()).slice(-9), number, url })
  },
  '/MealOrderController/orderBindDevice': link,
  '/orderBindDevice': link,
}
