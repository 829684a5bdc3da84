import { expect, test } from 'vitest'
import { citiesFrom, citiesWith, cityGroups } from './cities'

test('every city stands under its letter, and letters without one are left out', () => {
  expect(cityGroups.map(({ letter }) => letter).join('')).toBe('ABCDEFGHJKLMNPQRSTWXYZ')
  expect(cityGroups.flatMap(({ cities }) => cities)).toHaveLength(241)
})

test.each([
  ['北京', ['北京', '北京南苑'], ['北京', '北京南苑']],
  ['hangzh', ['长治', '常州', '杭州'], ['杭州']],
  ['shen', ['神农架', '沈阳', '深圳'], ['神农架', '沈阳', '深圳']],
  ['bjn', [], ['北京南苑']],
  ['PEK', [], ['北京']],
  ['pek', [], []],
])('%s stands in %j, and at the beginning of %j', (text, within, from) => {
  expect(citiesWith(text).map(({ name }) => name)).toEqual(within)
  expect(citiesFrom(text).map(({ name }) => name)).toEqual(from)
})
