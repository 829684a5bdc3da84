import type { Point } from '@/platform/location'
import type { Pin } from '@/shell/parts'
import car from './car.svg'
import end from './end.svg'
import { onMap } from './places'
import start from './start.svg'

export const carPin = (id: string, at: Point, turn?: number): Pin => ({
  id,
  at: onMap(at),
  picture: car,
  text: '司机位置',
  turn,
})

/** Both ends of a ride, as far as they are known. */
export const endPins = (from?: Point, to?: Point): Pin[] => [
  ...(from ? [{ id: 'start', at: onMap(from), picture: start, text: '起点位置' }] : []),
  ...(to ? [{ id: 'end', at: onMap(to), picture: end, text: '终点位置' }] : []),
]
