import { expect, test, vi } from 'vitest'
import { phonePlace, phonePoint } from './place'

const locatePoint = vi.hoisted(() => vi.fn())
vi.mock('@/platform/location', () => ({
  locatePoint,
  addressAt: async (longitude: number) => ({ address: `${longitude}号` }),
}))
vi.mock('@/shell/api/refused', () => ({}))
vi.mock('@/shell/parts/locationHelp', () => ({}))

test('the phone is looked for once in a while, and again where it was not found', async () => {
  vi.useFakeTimers()
  locatePoint.mockRejectedValueOnce(new Error('refused')).mockResolvedValue({ longitude: 114, latitude: 22 })
  await expect(phonePoint()).rejects.toThrow('refused')
  expect(await Promise.all([phonePlace(), phonePoint(), phonePlace()])).toMatchObject([{ address: '114号' }, {}, {}])
  expect(locatePoint).toHaveBeenCalledTimes(2)
  locatePoint.mockResolvedValue({ longitude: 115, latitude: 22 })
  vi.advanceTimersByTime(180000)
  expect(await phonePlace()).toEqual({ address: '115号' })
})
