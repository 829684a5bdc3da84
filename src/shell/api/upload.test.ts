import { expect, test, vi } from 'vitest'
import { dateStamp } from './upload'

vi.mock('@/platform/runtime', () => ({ origin: '' }))

test.each([
  [new Date(2024, 2, 5, 14, 7, 30, 45), '20240305140745'],
  [new Date(2024, 10, 25, 9, 5, 0, 3), '20241125090503'],
  [new Date(2024, 10, 25, 0, 0, 59, 812), '202411250000812'],
])('%s', (moment, stamp) => expect(dateStamp(moment)).toBe(stamp))
