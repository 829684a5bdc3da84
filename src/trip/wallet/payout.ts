import { listOf } from '@/shell/answer'
import { notice } from '@/shell/dialogs'
import { once } from '@/shell/once'
import { refreshRider } from '@/shell/rider'
import { thisMonth } from '@/shell/text'
import { $http, refusal, type TripAnswer } from '@/shell/tripRequest'
import { figuresOf } from './figures'

/** The rider's figures as they stand now. Nothing when the server refuses, which the person was then told. */
export async function askForFigures() {
  const rider = await refreshRider()
  const { ok, data } = await $http('/MealOrderController/Prepaid')
  if (ok) return figuresOf(rider, data?.paydeposit)
  notice('获取费用失败')
}

/** When the rider asked for money in a month, the latest ones. */
async function latestTimes(dateStr: string, lost?: string) {
  const { ok, msg, data } = await $http('/TransferList', { pageNum: 1, pageSize: 10, dateStr }, { lost })
  if (!ok) throw refusal(msg)
  return listOf<{ creattime: string }>(data?.list?.records).map(({ creattime }) => creattime)
}

const IN_DOUBT = '提现结果还没有返回，请再试一次，不会重复提现'

/** Asks for a withdrawal. A new one in the records tells that it has arrived although its answer didn't. */
export async function withdraw(money: number): Promise<TripAnswer> {
  // a second try may come in the next month
  const month = thisMonth()
  const before = await latestTimes(month)
  const hasArrived = async () => (await latestTimes(month, IN_DOUBT)).some(time => !before.includes(time))
  return once(
    'ride withdrawal',
    () => $http('/UserTransfer', { money, type: 1 }, { lost: IN_DOUBT }),
    async () => ((await hasArrived()) ? { ok: true, msg: '', data: null } : undefined),
  )
}
