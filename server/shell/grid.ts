import type { Point } from './streets.ts'

/** The roads and blocks of a made-up city without an end. All sizes are pixels at zoom 16. */
export const CELL = 132
const { PI, atan, cos, floor, log, round, sin, sinh } = Math

export type Pixel = number[]
const WORLD = 256 * 2 ** 16
export function toPixel({ longitude, latitude }: Point): Pixel {
  const height = sin((latitude * PI) / 180)
  return [((longitude + 180) / 360) * WORLD, (0.5 - log((1 + height) / (1 - height)) / (4 * PI)) * WORLD]
}
export const toPoint = ([x, y]: Pixel): Point => ({
  longitude: Number(((x / WORLD) * 360 - 180).toFixed(6)),
  latitude: Number(((atan(sinh(PI * (1 - (2 * y) / WORLD))) * 180) / PI).toFixed(6)),
})
/** Metres that a pixel is wide there. */
export const metresAt = ({ latitude }: Point) => (40075016 / WORLD) * cos((latitude * PI) / 180)

export const roads = [
  '深南大道',
  '福华路',
  '益田路',
  '民田路',
  '新洲路',
  '莲花路',
  '红荔路',
  '滨河大道',
  '福民路',
  '景田路',
]
const parks = ['街心公园', '荔枝公园', '莲花山公园', '笔架山公园']
const places = [
  '星河花园',
  '科创中心',
  '市民广场',
  '海天大厦',
  '时代大厦',
  '科创大厦',
  '国贸大厦',
  '莲花小区',
  '实验中学',
  '福田医院',
  '云汇广场',
  '嘉华公寓',
]
/** Between 0 and 1, and always the same for the same two numbers. */
export function chance(a: number, b: number) {
  const wave = sin(a * 127.1 + b * 311.7) * 43758.5453
  return wave - floor(wave)
}
const pick = (names: string[], at: number) => names[floor(at * names.length)]

const MIDDLE = { i: 103779, j: 55378 }
/** How far roads have drifted aside, so many roads away from the middle of the city. There they run straight. */
const drift = (away: number) =>
  [260, 1100, 4600].reduce((sum, wave) => sum + 0.012 * wave * (1 - cos((away * 2 * PI) / wave)), 0) * CELL
export const pixelOf = (i: number, j: number): Pixel => [i * CELL + drift(j - MIDDLE.j), j * CELL + drift(i - MIDDLE.i)]
/** Where two roads cross, the i-th that runs upwards and the j-th that runs across. No block is quite like another. */
export function crossing(i: number, j: number): Pixel {
  const [x, y] = pixelOf(i, j)
  return [x + (chance(i, 3) - 0.5) * 46 + 14 * sin(j * 0.8 + i), y + (chance(j, 5) - 0.5) * 46 + 14 * sin(i * 0.7 + j)]
}
/** The block at a place, by the numbers of the crossing at its upper left. */
export function blockAt([x, y]: Pixel) {
  let [i, j] = [x / CELL, y / CELL]
  for (let step = 0; step < 8; step++) {
    i = (x - drift(j - MIDDLE.j)) / CELL
    j = (y - drift(i - MIDDLE.i)) / CELL
  }
  return [floor(i), floor(j)]
}
/** All lines that cross a square, and some around it. */
export function linesAcross([left, top]: Pixel, size: number, more: number) {
  const corners = [0, size].flatMap(right => [0, size].map(down => blockAt([left + right, top + down])))
  return [0, 1].map(axis => {
    const at = corners.map(corner => corner[axis])
    const first = Math.min(...at) - more
    return Array.from({ length: Math.max(...at) + more + 1 - first }, (_, line) => first + line)
  })
}

/** Every fourth road is a main one. Of two neighbours of one size one is of the next size too. */
const mainRoad = (pair: number, size: number): number =>
  size ? mainRoad(2 * pair + round(chance(pair, size)), size - 1) : 4 * pair
/** A main road of a size, or a larger one, not far from a line. */
export const mainRoadNear = (line: number, size: number) => mainRoad(floor(line / 4 / 2 ** size), size)
export const isMain = (line: number, size = 0) => mainRoadNear(line, size) === line

export const isPark = (i: number, j: number) => chance(i, j) < 0.13
/** The name that stands on the block between four crossings, '' on most of them. */
export const blockName = (i: number, j: number) =>
  isPark(i, j) || chance(j, i) < 0.22 ? pick(isPark(i, j) ? parks : places, chance(j, i + 1)) : ''
