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

/** When the rider asked for money this month, the latest ones. */
async function latestTimes() {
  const { ok, msg, data } = await $http('/TransferList', { pageNum: 1, pageSize: 10, dateStr: thisMonth() })
  if (!ok) throw refusal(msg)
  return listOf<{ creattime: string }>(data?.list?.records).map(({ creattime }) => creattime)
}

/** Asks for a withdrawal. A new one in the records tells that it has arrived although its answer didn't. */
export async function withdraw(money: number): Promise<TripAnswer> {
  const before = await latestTimes()
  const hasArrived = async () => (await latestTimes()).some(time => !before.includes(time))
  return once(
    'ride withdrawal',
    () => $http('/UserTransfer', { money, type: 1 }, { lost: '提现结果还没有返回，请再试一次，不会重复提现' }),
    async () => ((await hasArrived()) ? { ok: true, msg: '', data: null } : undefined),
  )
}
