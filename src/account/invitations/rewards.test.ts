import { expect, it } from 'vitest'
import { placesOf, reachOf } from './rewards'

const stepsAt = (...friends: number[]) => friends.map(InviteUsers => ({ InviteUsers, GiveMemberDay: 1 }))

it.each([
  [0, [3, 5, 10], 0],
  [3, [3, 5, 10], 30],
  [12, [3, 5, 10], 100],
  [4, [], 0],
  [4, [0], 0],
])('%i friends on the way through %j reach %i percent', (friends, steps, percent) => {
  expect(reachOf(friends, stepsAt(...steps))).toBe(percent)
})

it.each([
  [
    [3, 5, 10],
    [30, 50, 100],
  ],
  [
    [1, 2, 20],
    [20, 40, 100],
  ],
  [
    [18, 19, 20],
    [60, 80, 100],
  ],
])('%j friends stand at %j percent of the bar', (friends, places) => {
  expect(placesOf(stepsAt(...friends))).toEqual(places)
})
