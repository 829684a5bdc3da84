import { list, number, type Read, record, text } from '@/shell/api/record'

const RewardStep = record({
  /** How many invited friends it takes. */
  InviteUsers: number,
  /** The days of membership that they bring. */
  GiveMemberDay: number,
})
export type RewardStep = Read<typeof RewardStep>

/** What the user gets for the friends whom he has invited. */
export const Rewards = record({
  InviteUsersRewardRules: text,
  /** In rising order. */
  inviteUsersGiveMemberResult: list(RewardStep),
  /** How many have accepted. */
  InvitedUsers: number,
})
export type Rewards = Read<typeof Rewards>

/** The progress towards the last step with so many friends, in percent. */
export function reachOf(friends: number, steps: RewardStep[]) {
  const last = steps.at(-1)?.InviteUsers
  return last ? Math.min(100, (100 * friends) / last) : 0
}

/** The width that a step's text needs on the bar, in percent. */
const ROOM = 20

/** The position of each step on the bar: by its number of friends, without overlapping the next one's text. */
export function placesOf(steps: RewardStep[]) {
  const room = Math.min(ROOM, 100 / steps.length)
  return steps.reduceRight<number[]>((places, { InviteUsers }, at) => {
    const most = places.length ? places[0] - room : 100
    return [Math.min(most, Math.max(room * (at + 1), reachOf(InviteUsers, steps))), ...places]
  }, [])
}
