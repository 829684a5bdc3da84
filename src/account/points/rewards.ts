import { listOf } from '@/shell/api/answer'
import { once } from '@/shell/api/once'
import { $request } from '@/shell/api/request'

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

interface Reward {
  CharmType: number
  CharmValue: number
}
/** The points that wait, by their `CharmType`. Undefined when the server doesn't say. */
export async function askForRewards(showLoading = true) {
  const { ErrorCode, Data } = await $request({ url: 'CharmValueRecord/GetUserCharmValueRecord', showLoading })
  if (ErrorCode !== 200) return
  const waiting = listOf<Reward>(Data).filter(({ CharmValue }) => Number(CharmValue) > 0)
  return new Map(waiting.map(({ CharmType, CharmValue }) => [Number(CharmType), Number(CharmValue)]))
}

/** Collects what waits of one kind, or of all. Collected points don't wait any longer. */
export function collect(charmType?: number) {
  const url = `CharmValueRecord/UpdateCharmValueRecordReceiveState${charmType ? '' : 'All'}`
  async function changed() {
    const left = await askForRewards(false)
    return left && (charmType ? !left.has(charmType) : !left.size)
  }
  return once({ url, data: { charmType }, showLoading: false }, { changed })
}
