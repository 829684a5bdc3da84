import { describe, expect, test, vi } from 'vitest'
import { actionFor, type Level, taskKind, wordFor } from './levels'
import { dayOf, TaskRecord } from './records'

vi.mock('@/shell/api/call', () => ({}))

const [NONE, BY_TASKS, BY_PAYING] = [0, 1, 2]

describe('a level offers at most one thing', () => {
  const reached = { NoPartnerUpgradeState: 1 }
  const paid = { PayPartnerID: 7, IsReceivePartnerGift: false }
  test.each<[string, Partial<Level>, number, number, string | undefined]>([
    ['a free upgrade comes before a gift bag', { ...reached, ...paid }, 4, BY_PAYING, 'upgrade'],
    ['a gift bag comes before a purchase', paid, 1, BY_TASKS, 'collect'],
    ['a collected bag is gone', { ...paid, IsReceivePartnerGift: true }, 1, BY_PAYING, undefined],
    ['who has paid once never pays again', {}, 4, BY_PAYING, undefined],
    ['who has risen by tasks may pay', {}, 4, BY_TASKS, 'buy'],
    ['nobody pays for the first level', {}, 0, NONE, undefined],
  ])('%s', (_, level, index, partnerType, action) =>
    expect(actionFor({ NoPartnerUpgradeState: 0, ...level } as Level, index, partnerType)).toBe(action),
  )
})

test.each([
  [0, NONE, 'growth', ''],
  [3, BY_TASKS, undefined, '仅能通过加盟升级到黑钻掌门'],
  [3, BY_PAYING, 'growth', ''],
  [4, BY_PAYING, 'merchants', '您已是最高等级'],
])('at level %i of 5, as a recommender of kind %i, there is: %s %s', (index, partnerType, kind, word) =>
  expect([taskKind(index, 5, partnerType), wordFor(index, 5, partnerType)]).toEqual([kind, word]),
)

test.each([
  [{ AuditTime: '2026-12-03 10:00:00', CreationTime: '2026-12-01 09:00:00' }, '2026-12-03'],
  [{ AuditTime: null, CreationTime: '', AddTime: '2026-11-30 09:00:00' }, '2026-11-30'],
  [{}, ''],
])('%j happened on %s', (times, day) => expect(dayOf(TaskRecord(times)!)).toBe(day))
