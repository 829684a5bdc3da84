import type { Point } from '@/platform/location'
import { complete } from '@/shell/api/answer'
import { pointOf } from './places'

export interface DriverInfo {
  DriverAvatar: string
  DriverName: string
  DriverPhone: string
  CarBrand: string
  CarType: string
  CardColor: string
  CardNumber: string
}

export interface RideOrder {
  OrderId: string
  /** 10 no driver yet, 20 on his way to the pick-up, 30 under way, 40 to be paid; others are over. */
  OrderState: number
  OrderStateName: string
  /** Nobody has taken the ride yet. */
  CancelOrderAction: boolean
  StartName: string
  EndName: string
  FromLatitude: number
  FromLongitude: number
  ToLatitude: number
  ToLongitude: number
  OrderPayFee: number
  DriverInfo: DriverInfo | null
  DriverLocation?: { Latitude: number; Longitude: number; Direction: number } | null
}
/** What the server says of the ride that is under way, if there is one. */
export type RideAnswer = (RideOrder & { IsSuccess?: boolean }) | null

export const CALLING = 10
export const COMING = 20
export const RIDING = 30
export const UNPAID = 40
export const isOver = ({ OrderState }: RideOrder) => ![CALLING, COMING, RIDING, UNPAID].includes(OrderState)

export const readOrder = (order: RideOrder): RideOrder => ({
  ...complete(order, {
    numbers: ['OrderState', 'FromLatitude', 'FromLongitude', 'ToLatitude', 'ToLongitude', 'OrderPayFee'],
    texts: ['OrderStateName', 'StartName', 'EndName'],
  }),
  DriverInfo:
    order.DriverInfo &&
    complete(order.DriverInfo, {
      texts: ['DriverAvatar', 'DriverName', 'DriverPhone', 'CarBrand', 'CarType', 'CardColor', 'CardNumber'],
    }),
})

export const endsOf = (order: RideOrder) => ({
  from: pointOf({ latitude: order.FromLatitude, longitude: order.FromLongitude }),
  to: pointOf({ latitude: order.ToLatitude, longitude: order.ToLongitude }),
})
export const driverOf = ({ DriverLocation: car }: RideOrder) =>
  car ? pointOf({ latitude: car.Latitude, longitude: car.Longitude }) : undefined

export interface Leg {
  from: Point
  to: Point
  colour: string
}
const GREEN = '#28d32e'
const RED = '#ff4b4e'
const GREY = '#c6c6c5'

/** The ways that a ride shows on the map: what lies before the person, and how he gets there or came here. */
export function legsOf(state: number, from?: Point, to?: Point, here?: Point): Leg[] {
  if (!from || !to) return []
  const whole = { from, to, colour: GREEN }
  if (here && state === CALLING) return [{ from: here, to: from, colour: RED }, whole]
  if (here && (state === COMING || state === RIDING))
    return [
      { from, to: here, colour: GREY },
      { from: here, to, colour: GREEN },
    ]
  return [whole]
}
