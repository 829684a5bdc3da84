import {
  blockAt,
  blockName,
  crossing,
  isMain,
  mainRoadNear,
  metresAt,
  type Pixel,
  roads,
  toPixel,
  toPoint,
} from './grid.ts'

/** The ways along the streets of the made-up city, and what stands at them. */
export interface Point {
  longitude: number
  latitude: number
}
type Crossing = [i: number, j: number]

const { abs, floor, hypot, log2, max, min, round } = Math

const length = (line: Pixel[]) =>
  line.slice(1).reduce((sum, [x, y], at) => sum + hypot(x - line[at][0], y - line[at][1]), 0)

/** Metres along a line. */
export function metres(line: Point[]) {
  return line.slice(1).reduce((sum, point, at) => {
    return sum + length([toPixel(line[at]), toPixel(point)]) * metresAt(point)
  }, 0)
}

/** The nearest place on a street, and the crossings at both ends of that street. */
function ontoStreet([x, y]: Pixel) {
  const [column, row] = blockAt([x, y])
  const streets = [-1, 0, 1].flatMap(right =>
    [-1, 0, 1].flatMap(down => {
      const [i, j] = [column + right, row + down]
      return [
        [i + 1, j],
        [i, j + 1],
      ].map(other => [[i, j], other] as [Crossing, Crossing])
    }),
  )
  const places = streets.map(ends => {
    const [[fromX, fromY], [toX, toY]] = ends.map(end => crossing(...end))
    const [wide, high] = [toX - fromX, toY - fromY]
    const share = min(1, max(0, ((x - fromX) * wide + (y - fromY) * high) / (wide * wide + high * high)))
    return { at: [fromX + wide * share, fromY + high * share], ends }
  })
  const far = ({ at }: { at: Pixel }) => hypot(at[0] - x, at[1] - y)
  return places.reduce((near, place) => (far(place) < far(near) ? place : near))
}

const steps = (from: number, to: number) =>
  Array.from({ length: Math.abs(to - from) + 1 }, (_, at) => from + at * Math.sign(to - from))

/** From crossing to crossing over main roads: the further it goes, the larger they are. */
function drive([i, j]: Crossing, [toI, toJ]: Crossing) {
  const size = max(0, floor(log2(max(abs(toI - i), abs(toJ - j)) / 24)))
  function mainRoads(from: number, to: number) {
    const between = steps(from, to).filter(line => isMain(line, size))
    // for a long way it is worth to go round by one
    return between.length ? between : [size ? mainRoadNear(from, size) : from]
  }
  const [columns, rows] = [mainRoads(i, toI), mainRoads(j, toJ)]
  const [column, first, last] = [columns[floor(columns.length / 2)], rows[0], rows.at(-1)!]
  return [
    ...steps(j, first).map(row => crossing(i, row)),
    ...steps(i, column).map(line => crossing(line, first)),
    ...steps(first, last).map(row => crossing(column, row)),
    ...steps(column, toI).map(line => crossing(line, last)),
    ...steps(last, toJ).map(row => crossing(toI, row)),
  ]
}

/** The way by car between two places, which begins and ends on the streets next to them. */
export function wayBetween(from: Point, to: Point): Point[] {
  const [start, end] = [ontoStreet(toPixel(from)), ontoStreet(toPixel(to))]
  const ways =
    String(start.ends) === String(end.ends)
      ? [[start.at, end.at]]
      : start.ends.flatMap(first => end.ends.map(last => [start.at, ...drive(first, last), end.at]))
  const way = ways.reduce((short, other) => (length(other) < length(short) ? other : short)).map(toPoint)
  return way.filter((point, at) => String(Object.values(point)) !== String(Object.values(way[at - 1] ?? {})))
}

interface Place {
  name: string
  address: string
  at: Point
}
/** The named blocks around a place, the nearest first. */
export function placesAround(point: Point, reach: number): Place[] {
  const [x, y] = toPixel(point)
  const [column, row] = blockAt([x, y])
  const around = Array.from({ length: 2 * reach + 1 }, (_, at) => at - reach)
  return around
    .flatMap(right => around.map(down => [column + right, row + down]))
    .filter(([i, j]) => blockName(i, j))
    .map(([i, j]) => {
      const [[left, top], [right, bottom]] = [crossing(i, j), crossing(i + 1, j + 1)]
      const road = roads[(round(j / 4) * 4) % roads.length]
      return {
        name: blockName(i, j),
        address: `${road}${(i % 150) * 4 + (j % 4) + 1}号`,
        middle: [(left + right) / 2, (top + bottom) / 2],
      }
    })
    .sort((one, other) => length([one.middle, [x, y]]) - length([other.middle, [x, y]]))
    .map(({ middle, ...place }) => ({ ...place, at: toPoint(middle) }))
}
