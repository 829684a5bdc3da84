import { expect, test, vi } from 'vitest'
import { fewAtOnce } from './fewAtOnce'
import { useLookup } from './lookup'
import { kmText, type NearDevice } from './nearDevices'
import { nearestFirst } from './nearest'
import { kindOnOffer, readOffers } from './offers'

const ways: Record<string, Promise<{ distance: number } | undefined>> = {}
vi.mock('@/platform/location', () => ({
  routeBetween: (_: unknown, { latitude }: { latitude: number }) => ways[latitude],
}))
vi.mock('@/platform/otherApps', () => ({}))
vi.mock('@/shell/rental/tripCall', () => ({}))

test('the nearest by road come first, and whoever waits in vain for the distances sees the others all the same', async () => {
  vi.useFakeTimers()
  let arrive: (way: { distance: number }) => void = () => {}
  ways[1] = new Promise(resolve => (arrive = resolve))
  ;[2350, 800, undefined, 1100].forEach((distance, at) => {
    ways[at + 2] = Promise.resolve(distance ? { distance } : undefined)
  })
  const devices = [1, 2, 3, 4, 5].map(lat => ({ deviceId: `${lat}`, lng: 0, lat }) as NearDevice)
  const found = nearestFirst(devices, { longitude: 0, latitude: 0 })
  await vi.advanceTimersByTimeAsync(2000)
  const rows = await found
  expect(rows.map(({ deviceId }) => deviceId)).toEqual(['3', '5', '2', '1', '4'])
  arrive({ distance: 900 })
  await vi.advanceTimersByTimeAsync(0)
  expect(rows[3].metres).toBe(900)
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
