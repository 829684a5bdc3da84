import { reactive } from 'vue'
import type { Point } from '@/platform/location'
import { placeOf, type NearDevice } from './nearDevices'

/** A device and the distance by road, in metres; missing while it isn't known. */
export type Near = NearDevice & { metres?: number }

/** A degree of latitude, in metres. */
const DEGREE = 111_320
function lineTo(here: Point, device: NearDevice) {
  const { longitude, latitude } = placeOf(device)
  const narrowing = Math.cos((latitude * Math.PI) / 180)
  return DEGREE * Math.hypot((longitude - here.longitude) * narrowing, latitude - here.latitude)
}

const AT_ONCE = 4
const PATIENCE = 2000

/**
 * Sorts devices by the distance by road, and looks up only as many routes as that takes: none is shorter than the straight
 * line, so devices whose lines are longer than the known routes can wait. Where a route isn't known in time the line
 * counts. Returns a function that finds the first `count`, and those that it knows beyond.
 */
export function nearestFirst(
  devices: NearDevice[],
  here: Point,
  wayTo: (here: Point, device: NearDevice) => Promise<number | undefined>,
) {
  const left = devices
    .map((device, place) => ({ device, place, line: lineTo(here, device) }))
    .sort((one, other) => one.line - other.line)

  async function measure({ device, place, line }: (typeof left)[number]) {
    const near = reactive<Near>({ ...device })
    // a late answer is still shown
    const arrival = wayTo(here, device).then(metres => void (near.metres = metres))
    await Promise.race([arrival, new Promise(resolve => setTimeout(resolve, PATIENCE))])
    return { near, place, way: near.metres ?? line }
  }
  const measured: Awaited<ReturnType<typeof measure>>[] = []
  const known = () => measured.filter(({ way }) => !left.length || way <= left[0].line)

  return async (count: number): Promise<Near[]> => {
    while (left.length && known().length < count)
      measured.push(...(await Promise.all(left.splice(0, AT_ONCE).map(measure))))
    const sorted = known().sort((one, other) => one.way - other.way || one.place - other.place)
    return sorted.map(({ near }) => near)
  }
}
