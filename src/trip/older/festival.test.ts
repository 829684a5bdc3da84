import { expect, it } from 'vitest'
import { greets } from './festival'

const at = (text: string) => new Date(text).getTime()
it.each([
  ['2021-02-11T00:00:00', '', true],
  ['2021-02-10T23:59:59', '', false],
  ['2021-02-16T00:00:00', '', true],
  ['2021-02-16T00:00:01', '', false],
  ['2021-02-13T12:00:00', '2021-02-12T12:00:00', true],
  ['2021-02-13T12:00:00', '2021-02-12T12:00:01', false],
])('on %s, watched last on "%s", the film is shown: %s', (now, last, shown) =>
  expect(greets(at(now), last ? at(last) : 0)).toBe(shown),
)
