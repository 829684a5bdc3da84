/*
 * Checks sign-in awards, task points and the seeded demo account by calling the registered actions
 * as a client would. The admin action for signing in moves the account through the month, so the
 * tests need not wait for real days. Points count only once collected; until then they appear as
 * waiting records.
 */
import { expect, it } from 'vitest'
import { accountByPhone, addAccount } from '../core/accounts.ts'
import { act } from '../core/admin.ts'
import { Call } from '../core/call.ts'
import { PointKind, pointsOf } from '../core/points.ts'
import { didTask } from '../core/tasks.ts'
import { seedAccounts } from '../seed.ts'
import { actions } from '../services.ts'

function newPerson(phone: string) {
  // A seeded phone number gives the existing account, another one a new account.
  const account = accountByPhone(phone) ?? addAccount(phone)
  const ask = (path: string, data: object = {}) =>
    actions.get(path.toLowerCase())!(new Call(data, data, '', account)) as any
  // Keyed by kind, so two rows of the same kind would show up as one.
  const waiting = () =>
    Object.fromEntries(
      ask('CharmValueRecord/GetUserCharmValueRecord').map((row: any) => [row.CharmType, row.CharmValue]),
    )
  return { account, ask, waiting, points: () => pointsOf(account) }
}

it('pays for each day and each bonus once, and keeps for the next month what nobody claimed', () => {
  const { account, ask, waiting, points } = newPerson('13900000001')
  const atDesk = (name: string) => act('签到', String(account.UserId), name)
  expect([ask('CharmValue/AddSignin'), ask('CharmValue/AddSignin')]).toEqual([true, false])
  expect(points()).toBe(5)
  const claim = (level: number) => ask('CharmValue/AddCharmValue', { type: 1, level })
  // At the end of the month there is still only one signed day, too few for the first award.
  atDesk('到月底')
  expect(() => claim(1)).toThrow('签到天数不足')

  // Together with the sign-in below this fills the whole month, which opens both awards and the
  // bonus for a full month.
  atDesk('签到今天以前的每一天')
  ask('CharmValue/AddSignin')
  expect(ask('CharmValue/SigninTask')).toEqual({ SignInAward10: 1, SignInAward20: 1 })
  claim(1)
  expect(() => claim(1)).toThrow('已领取')
  const before = points()
  // The day after the month's end starts a new count, and the awards nobody claimed turn into
  // waiting records.
  atDesk('到第二天')
  expect(ask('CharmValue/SelectSigninRecord').SigninNum).toBe(0)
  expect(waiting()).toEqual({ [PointKind.TWENTY_DAYS]: 10, [PointKind.FULL_MONTH]: 15 })

  ask('CharmValueRecord/UpdateCharmValueRecordReceiveState', { charmType: PointKind.FULL_MONTH })
  expect(points()).toBe(before + 15)
  // Collects the remaining 10, which with the 15 from before makes 25.
  ask('CharmValueRecord/UpdateCharmValueRecordReceiveStateAll')
  expect([points(), waiting()]).toEqual([before + 25, {}])
})

it('counts a task as often as it says, and the same thing once', () => {
  const { account, ask, waiting } = newPerson('13900000002')
  // The second post1 is a repeat, and post4 comes after the limit of three is reached.
  const counted = ['post1', 'post1', 'post2', 'post3', 'post4'].map(id => didTask(account, '圈子点赞', id))
  expect(counted).toEqual([true, false, true, true, false])
  const row = ask('CharmValueTask/GetCharmValueTask').find((task: any) => task.TaskName === '圈子点赞')
  expect(row).toMatchObject({ TaskQuantity: 3, CompleteQuantity: 3 })
  expect(waiting()).toEqual({ [PointKind.SOCIAL]: 3 })
})

it('prepares somebody with 1280 points, and with some of each kind to collect', () => {
  seedAccounts()
  const { points, waiting } = newPerson('13800000000')
  expect(points()).toBe(1280)
  // One waiting row for each kind means that the seed has left no kind out.
  expect(Object.keys(waiting())).toHaveLength(Object.keys(PointKind).length)
})
