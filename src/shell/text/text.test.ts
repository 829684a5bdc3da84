import { expect, it } from 'vitest'
import {
  chineseDate,
  chineseDay,
  cutDecimals,
  dateOf,
  dateTimeOf,
  formatCard,
  formatPhone,
  positiveAmount,
} from './text'

it.each([
  [formatPhone('13812345678'), '138****5678'],
  [formatPhone('1381234'), '1381234'],
  [formatCard('12345678901'), '12345678901'],
  [formatCard('123456789012'), '1234 **** **** 9012'],
  [formatCard('6222 0212 3456 7890'), '6222 0212 3456 7890'],
  [cutDecimals(4.96, 1), '4.9'],
  [cutDecimals(5, 1), '5.0'],
  [cutDecimals(4.99, 0), '4'],
  [cutDecimals(-4.96, 1), '-4.9'],
  [positiveAmount(12.5), '12.50'],
  [positiveAmount(0), ''],
  [chineseDate('2026-03-05'), '2026年03月05日'],
  [chineseDay('2026-03-05 10:00:00'), '2026年03月05日'],
  [dateTimeOf(1767200400), dateTimeOf(1767200400000)],
  [dateOf(1767200400), '2026-01-01'],
])('%s is %s', (text, expected) => expect(text).toBe(expected))
