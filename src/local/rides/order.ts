import type { Point } from '@/platform/location'
import { flag, id, number, type Read, record, text } from '@/shell/api/record'
import { pointOf } from './places'

const DriverInfo = record({
  DriverAvatar: text,
  DriverName: text,
  DriverPhone: text,
  CarBrand: text,
  CarType: text,
  CardColor: text,
  CardNumber: text,
})

/** Where a car is, and the direction that it faces. */
export const CarPosition = record({ Latitude: number, Longitude: number, Direction: number })

export const RideOrder = record({
  /** Tells in the search for the ride under way whether there is one. */
  IsSuccess: flag,
  OrderId: id,
  /** 10 no driver yet, 20 on his way to the pick-up, 30 under way, 40 to be paid. */
  OrderState: number,
  OrderStateName: text,
  /** No driver has accepted the ride yet. */
  CancelOrderAction: flag,
  StartName: text,
  EndName: text,
  FromLatitude: number,
  FromLongitude: number,
  ToLatitude: number,
  ToLongitude: number,
  OrderPayFee: number,
  DriverInfo,
  DriverLocation: CarPosition,
})
export type RideOrder = Read<typeof RideOrder>

export const CALLING = 10
export const COMING = 20
const RIDING = 30
export const UNPAID = 40
/** A ride that the server calls under way may also be in a state that the app doesn't know. */
export const isOver = ({ IsSuccess, OrderState }: RideOrder) =>
  !IsSuccess && ![CALLING, COMING, RIDING, UNPAID].includes(OrderState)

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

/** The routes that the map shows for a ride: green ahead, grey behind, red to the pick-up. */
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
