import { call } from '@/shell/api/call'
import { list, number, record } from '@/shell/api/record'

/** The kinds of points that can wait to be collected, from `CharmType` 1 on. */
export const kinds = [
  '购物返',
  '浏览赚',
  '推荐奖',
  '助力奖',
  '互动奖',
  '评价奖',
  '签到奖',
  '业绩奖',
  '兑换礼品',
  '十天签到奖',
  '二十天签到奖',
  '满签奖',
]

const Reward = record({ CharmType: number, CharmValue: number })

/** The points that wait to be collected, by their `CharmType`. */
export async function askForRewards() {
  const rewards = await call('CharmValueRecord/GetUserCharmValueRecord').then(list(Reward))
  const waiting = rewards.filter(({ CharmValue }) => CharmValue > 0)
  return new Map(waiting.map(({ CharmType, CharmValue }) => [CharmType, CharmValue]))
}

/** Collects the points of one kind, or all. */
export const collect = (charmType?: number) =>
  call(`CharmValueRecord/UpdateCharmValueRecordReceiveState${charmType ? '' : 'All'}`, { charmType })
