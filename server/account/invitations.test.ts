/*
 * Accepts invitations through the phone-binding action, which runs here without a signed-in user,
 * and checks the reward by the membership end date in userFacts.
 */
import { expect, test } from 'vitest'
import { addAccount, userFacts } from '../core/accounts.ts'
import { Call } from '../core/call.ts'
import { stamp } from '../core/clock.ts'
import { invitations } from './invitations.ts'

test('each new friend counts once for one inviter, and every step brings its days of membership once', () => {
  const [inviter, other] = ['13640001001', '13640001002'].map(phone => addAccount(phone, { hasProfile: true }))
  const accept = (phone: string, { UserId: pUserID } = inviter) => {
    const data = { phone, pUserID }
    return invitations['InviteUsersGiveMember/InviteUsersBindPhone'](new Call(data, data, ''))
  }
  const days = () => userFacts(inviter).MembershipEndTime
  const inDays = (count: number) => stamp(Date.now() + count * 86400000).slice(0, 10)
  // The repeated number adds nothing, so two guests stay below the first step of three.
  for (const phone of ['13640002001', '13640002002', '13640002002']) accept(phone)
  expect(days()).toBe('')
  accept('13640002003')
  accept('13640002004')
  expect(days()).toBe(inDays(3))
  expect(() => accept('13640002001', other)).toThrow('已接受过邀请')
  expect(() => accept(other.UserPhone)).toThrow('已是朔贝乐用户')
  // The fifth guest adds five days to the three already given, hence eight.
  accept('13640002005')
  expect(days()).toBe(inDays(8))
})
