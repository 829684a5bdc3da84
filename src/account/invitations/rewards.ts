import { complete } from '@/shell/api/answer'

export interface RewardStep {
  /** How many friends have to come. */
  InviteUsers: number
  /** The days of membership that they bring. */
  GiveMemberDay: number
}

/** What friends bring to who has invited them. */
export interface Rewards {
  InviteUsersRewardRules: string
  /** In rising order. */
  inviteUsersGiveMemberResult: RewardStep[]
  /** How many have come. */
  InvitedUsers: number
}

export function readRewards(data: Rewards) {
  const rewards = complete(data, {
    texts: ['InviteUsersRewardRules'],
    lists: ['inviteUsersGiveMemberResult'],
    numbers: ['InvitedUsers'],
  })
  const steps = rewards.inviteUsersGiveMemberResult.map(step =>
    complete(step, { numbers: ['InviteUsers', 'GiveMemberDay'] }),
  )
  return { ...rewards, inviteUsersGiveMemberResult: steps }
}

/** How far so many friends reach on the way to the last step, in percent. */
export function reachOf(friends: number, steps: RewardStep[]) {
  const last = steps.at(-1)?.InviteUsers
  return last ? Math.min(100, (100 * friends) / last) : 0
}

/** What the words of a step need on the bar, in percent. */
const ROOM = 20

/** Where each step stands on the bar: as far as its friends reach, and clear of the words beside it. */
export function placesOf(steps: RewardStep[]) {
  const room = Math.min(ROOM, 100 / steps.length)
  return steps.reduceRight<number[]>((places, { InviteUsers }, at) => {
    const most = places.length ? places[0] - room : 100
    return [Math.min(most, Math.max(room * (at + 1), reachOf(InviteUsers, steps))), ...places]
  }, [])
}
