import { expect, test, vi } from 'vitest'
import { fewAtOnce } from './fewAtOnce'
import { useLookup } from './lookup'
import { nearestFirst } from './nearest'
import { kmText, type NearDevice } from './nearDevices'
import { kindOnOffer, readOffers } from './offers'

vi.mock('@/platform/location', () => ({}))
vi.mock('@/platform/otherApps', () => ({}))
vi.mock('@/shell/api/tripCall', () => ({}))

const here = { longitude: 114, latitude: 0 }
/** Devices to the north, at so many kilometres. */
const devices = (...lines: number[]) =>
  lines.map((line, at) => ({ deviceId: `${at}`, lng: 114, lat: line / 111.32 }) as NearDevice)

test('the nearest by road come first, and only as many ways are asked for as that takes', async () => {
  const ways: (number | undefined)[] = [2350, 800, 1100, 800, undefined, 9000, 9000, 9000, 9000, 9000]
  const wayTo = vi.fn(async (_: unknown, { deviceId }: NearDevice) => ways[Number(deviceId)])
  const find = nearestFirst(devices(0.7, 0.5, 0.6, 0.4, 0.9, 3, 3, 3, 3, 3), here, wayTo)
  const ids = async (count: number) => (await find(count)).map(({ deviceId }) => deviceId)
  expect(await ids(2)).toEqual(['1', '3'])
  expect(wayTo).toHaveBeenCalledTimes(4)
  // what was shown stays where it was
  expect(await ids(4)).toEqual(['1', '3', '4', '2', '0'])
  expect(wayTo).toHaveBeenCalledTimes(8)
  expect(await ids(10)).toHaveLength(10)
})

test('whoever waits in vain for the ways sees the devices all the same', async () => {
  vi.useFakeTimers()
  let arrive: (metres: number) => void = () => {}
  const found = nearestFirst(devices(2, 1), here, () => new Promise<number>(resolve => (arrive = resolve)))(2)
  await vi.advanceTimersByTimeAsync(2000)
  const rows = await found
  expect(rows.map(({ deviceId }) => deviceId)).toEqual(['1', '0'])
  arrive(2500)
  await vi.advanceTimersByTimeAsync(0)
  expect(rows[1].metres).toBe(2500)
  vi.useRealTimers()
})

test.each([
  [1234, '1.23km'],
  [999, '1.00km'],
  [0, '0.00km'],
  [undefined, ''],
])('%s m read %s', (metres, text) => expect(kmText(metres)).toBe(text))

test('rows ask a few at a time, and about one thing once', async () => {
  let [running, most] = [0, 0]
  const ask = vi.fn(async (key: string | number) => {
    most = Math.max(most, ++running)
    await new Promise(resolve => setTimeout(resolve, Number(key) % 3))
    running--
    if (key === 7 && ask.mock.calls.length < 10) throw new Error('lost')
    return `shop ${key}`
  })
  const { found, lookUp } = useLookup(fewAtOnce(ask))
  const answers = await Promise.allSettled([...Array(9).keys(), 0, 0, 1].map(lookUp))
  expect(most).toBe(4)
  expect(answers.filter(({ status }) => status === 'rejected')).toHaveLength(1)
  await lookUp(7)
  await lookUp(1)
  expect(ask).toHaveBeenCalledTimes(10)
  expect([found[0], found[7]]).toEqual(['shop 0', 'shop 7'])
})

const [bike, battery] = [[{}], [{}]]
test.each([
  [{ bike, battery }, 1, 1],
  [{ bike, battery: [] }, 1, 0],
  [{ bike: null, battery }, 0, 1],
  [{ bike: [], battery: [] }, 0, undefined],
  [null, 0, undefined],
])('a shop with %j for who wants %i', (offers, chosen, kind) =>
  expect(kindOnOffer(readOffers(offers), chosen)).toBe(kind),
)
