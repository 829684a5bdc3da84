import { expect, test } from 'vitest'
import { byDistance, kmText, type CabinetRow } from './cabinets'
import { forEachRow } from './forEachRow'
import { kindOnOffer } from './offers'

test('the nearest cabinets come first, those without a way last', () => {
  const rows = [2350, undefined, 800, 1100, undefined, 800].map((metres, at) => ({ deviceId: `${at}`, metres }))
  expect(byDistance(rows as CabinetRow[]).map(({ deviceId }) => deviceId)).toEqual(['2', '5', '3', '0', '1', '4'])
})

test.each([
  [1234, '1.23km'],
  [999, '1.00km'],
  [0, '0.00km'],
  [undefined, ''],
])('%s m read %s', (metres, text) => expect(kmText(metres)).toBe(text))

test('each row is asked about once, a few at a time', async () => {
  const asked: number[] = []
  let [running, most] = [0, 0]
  await forEachRow([...Array(9).keys()], async row => {
    most = Math.max(most, ++running)
    await new Promise(resolve => setTimeout(resolve, row % 3))
    asked.push(row)
    running--
  })
  expect(asked.sort()).toEqual([0, 1, 2, 3, 4, 5, 6, 7, 8])
  expect(most).toBe(4)
})

const [bike, battery] = [[{}], [{}]]
test.each([
  [{ bike, battery }, 1, 1],
  [{ bike, battery: [] }, 1, 0],
  [{ bike: null, battery }, 0, 1],
  [{ bike: [], battery: [] }, 0, undefined],
  [null, 0, undefined],
])('a shop with %j for who wants %i', (offers, chosen, kind) => expect(kindOnOffer(offers, chosen)).toBe(kind))
