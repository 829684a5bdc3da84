import { expect, it } from 'vitest'
import { afterSigning, barsOf, bonuses, emptyCells, isReached, monthName } from './month'
import { isOpen, progressOf, type Task } from './tasks'

const month = (signed: number, length = 30) =>
  Array.from({ length }, (_, at) => ({ Day: at + 1, IsSignin: at < signed }))

it.each([
  // the days of a month that are signed, its length, and the bonuses that can be claimed
  [9, 30, []],
  [10, 30, [1]],
  [20, 30, [1, 2]],
  [29, 30, [1, 2]],
  [28, 28, [1, 2, 3]],
  // without an answer no day is missing either
  [0, 0, []],
])('%i of %i signed days reach the bonuses %j', (signed, length, levels) => {
  const reached = bonuses.filter(bonus => isReached(bonus, month(signed, length)))
  expect(reached.map(({ level }) => level)).toEqual(levels)
})

it('opens a bonus with the day that was missing, and leaves one alone that was claimed', () => {
  const states = { SignInAward10: 2, SignInAward20: 0 }
  expect(afterSigning(states, month(19))).toEqual(states)
  expect(afterSigning(states, month(20))).toEqual({ SignInAward10: 2, SignInAward20: 1 })
})

it.each([
  [0, [0, 0, 0]],
  [14, [100, 40, 0]],
  [25, [100, 100, 50]],
  [31, [100, 100, 100]],
])('%i signed days fill the bars by %j', (signed, bars) => expect(barsOf(signed)).toEqual(bars))

it.each([
  ['2027-08-31', '八月', 0],
  ['2026-08-01', '八月', 6],
  ['2026-11-11', '十一月', 0],
])('%s lies in %s, whose week has %i empty cells', (date, name, empty) => {
  const today = new Date(`${date}T00:00`)
  expect([monthName(today), emptyCells(today)]).toEqual([name, empty])
})

it.each([
  [0, 5, '无上限', true],
  [3, 2, '2/3', true],
  [3, 3, '3/3', false],
  [-1, 0, '无上限', false],
])('a task that counts %i times and was done %i times', (TaskQuantity, CompleteQuantity, text, open) => {
  const task = { TaskQuantity, CompleteQuantity } as Task
  expect([progressOf(task), isOpen(task)]).toEqual([text, open])
})
