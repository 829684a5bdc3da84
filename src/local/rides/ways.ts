import { shallowRef } from 'vue'
import { routeBetween } from '@/platform/location'
import { newest } from '@/shell/api/newest'
import type { Line } from '@/shell/parts'
import type { Leg } from './order'

/** Ways on the map. Those that the map service doesn't know are left out. */
export function useWays() {
  const ways = shallowRef<Line[]>([])
  const ask = newest((legs: Leg[]) => Promise.all(legs.map(({ from, to }) => routeBetween(from, to))))
  let shown = ''

  async function show(legs: Leg[]) {
    if (shown === JSON.stringify(legs)) return
    const found = await ask(legs)
    ways.value = found.flatMap((way, at) => (way ? [{ points: way.line, colour: legs[at].colour }] : []))
    // what got lost is asked for again
    shown = found.every(Boolean) ? JSON.stringify(legs) : ''
  }
  return { ways, show }
}
