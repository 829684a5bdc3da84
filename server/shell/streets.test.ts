import { expect, it } from 'vitest'
import { metres, wayBetween } from './streets.ts'

const place = (longitude: number, latitude: number) => ({ longitude, latitude })

it.each([
  ['a few blocks', place(114.06, 22.54), place(114.09, 22.55)],
  ['down the same street', place(114.0612, 22.5401), place(114.0613, 22.5408)],
  ['to another city', place(114.06, 22.54), place(113.26, 23.13)],
])('leads along streets %s and no long way round', (_, from, to) => {
  const way = wayBetween(from, to)
  // the straight line leaves out the corners; the ends lie on streets, up to half a block away
  const straight = metres([from, to])
  expect(metres(way)).toBeGreaterThan(straight - 300)
  expect(metres(way)).toBeLessThan(straight * 1.5 + 300)
  expect(metres([from, way[0]])).toBeLessThan(200)
  expect(metres([way.at(-1)!, to])).toBeLessThan(200)
})
