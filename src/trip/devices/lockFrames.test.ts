import { expect, it } from 'vitest'
import { idOf, isDetail, isLockOf, pairFrame, readFrames, simulatedLock, switchFrame, toHex } from './lockFrames'

const ID = '1A2B3C4D5E'
it.each([
  ['opens', switchFrame(ID, true), '680ff0f11a2b3c4d5e030501017e16'],
  ['closes', switchFrame(ID, false), '680ff0f11a2b3c4d5e030501027d16'],
  ['reads the first block', readFrames(ID)[0], '680ff0401a2b3c4d5e03020036fe16'],
  ['reads the second block', readFrames(ID)[1], '680ff0401a2b3c4d5e03023736c916'],
  ['is written to a lock without an id', switchFrame('', true), '680ff0f10000000000030501016016'],
])('a frame %s', (_, frame, hex) => expect(toHex(frame)).toBe(hex))

it('pairs by a code of three bytes, and a lock understands it and what follows', () => {
  const frame = pairFrame(ID, 'a1b2c3')
  expect([frame.length, frame[1], toHex(frame.slice(9, 15))]).toEqual([17, 17, '050701a1b2c3'])
  const lock = simulatedLock('BT1')
  expect(lock.answer(frame)).toHaveLength(1)
  expect(lock.answer(switchFrame(idOf(lock.name), true))).toHaveLength(1)
  expect(lock.answer(switchFrame('1A2B3C4D5F', true))).toEqual([])
  expect(lock.answer([...frame.slice(0, -2), 0, 0x16])).toEqual([])
  expect(lock.answer(readFrames(ID)[0]).map(isDetail)).toEqual([true])
})

it.each([
  ['DUZ-1A2B3C4D5EBT6001', 'BT6001', true],
  ['DUZ_91234567890-A', '1234567890', true],
  ['DUZ-1A2B3C4D5EBT6002', 'BT6001', false],
  ['DUZ-1A2B3C4D5EBT600200041', '60020004', false],
  ['DUZ-1A2B3C4D5E11111', '1111', true],
  ['ABC-1A2B3C4D5EBT6001', 'BT6001', false],
  ['DUZ-1A2B3C4D5EBT6001', '', false],
])('%s is the lock of %s: %s', (name, number, isIt) => expect(isLockOf(name, number)).toBe(isIt))
