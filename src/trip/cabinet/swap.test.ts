import { expect, it } from 'vitest'
import type { Door } from './cabinet'
import { doorLabel, hasBatteryFor, refusalOf, stepOf, type Swap } from './swap'

const door = (batteryPower: number, batteryType = '48V20Ah', batteryNumber = 'B1'): Door => ({
  lockNumber: '7',
  batteryPower,
  batteryType,
  batteryNumber,
})

it.each([
  [100, '可借', true, ''],
  [51, '可借', true, ''],
  [50, '冻结', false, ''],
  [49, '冻结', false, '当前电池电量过低，请选择其余可借电池！'],
  [0, '可还', false, '当前柜门为空，仅支持归还电池！'],
])('a battery of %i percent is %s', (power, label, starts, refusal) => {
  expect([doorLabel(door(power), 'OLD'), hasBatteryFor([door(power)], '48V32Ah', 'OLD')]).toEqual([label, starts])
  expect(refusalOf(door(power), 'OLD')).toBe(refusal)
})

it('swaps no battery for one of another voltage, none without a type, and not for itself', () => {
  const doors = [door(90, '60V20Ah'), door(90, ''), door(90, '48V20Ah', 'OLD')]
  expect(hasBatteryFor(doors, '48V20Ah', 'OLD')).toBe(false)
  expect(refusalOf(doors[2], 'OLD')).toContain('您归还的电池')
})

const swap = (more: Partial<Swap> = {}): Swap => ({ old: 'OLD', cabinet: 'C1', ...more })
const taking = (more = {}) => ({ chosen: { battery: 'NEW', cabinet: 'C1', shop: '1', door: '7', ...more } })
it.each([
  ['nothing was begun', undefined, 'OLD', 'begin'],
  ['nobody knows whether a door opened', swap(), 'OLD', 'begin'],
  ['a door is open for the old battery', swap({ door: '4' }), 'OLD', 'return'],
  ['that door belongs to another cabinet', swap({ door: '4', cabinet: 'C2' }), 'OLD', 'begin'],
  ['the old battery is back, here or elsewhere', swap({ isReturned: true, cabinet: 'C2' }), 'OLD', 'choose'],
  ['a new one is being taken', swap({ isReturned: true, ...taking() }), 'OLD', 'take'],
  ['that one was refused', swap({ isReturned: true, ...taking({ isRefused: true }) }), 'OLD', 'refused'],
  ['the change was recorded, and its answer lost', swap(taking()), 'NEW', 'done'],
  ['a shop has given him another one since', swap({ isReturned: true }), 'OTHER', 'begin'],
  ['somebody else has signed in', swap(taking()), 'HERS', 'begin'],
] as const)('goes on where the rider stopped when %s', (_, kept, own, step) =>
  expect(stepOf(kept, own, 'C1', [door(90)])).toBe(step),
)
it('sees behind a door that the old battery is back', () =>
  expect(stepOf(undefined, 'OLD', 'C1', [door(12, '48V20Ah', 'OLD')])).toBe('choose'))
