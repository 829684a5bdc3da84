import { call, found } from '@/shell/api/call'
import { orNothing } from '@/shell/api/errors'
import { once } from '@/shell/api/once'
import { $request } from '@/shell/api/request'
import { flag, list, number, record, text, type Read } from '@/shell/api/record'
import { CLAIMED, type Bonus, type BonusStates } from './month'

/** The days of this month, how many of them are signed as the server counts them, and its rules. */
const SignedMonth = record({
  DayRecordList: list(record({ Day: number, IsSignin: flag })),
  SigninNum: number,
  rules: text,
})
export type SignedMonth = Read<typeof SignedMonth>

export async function askForMonth(showLoading = true): Promise<SignedMonth> {
  const answer = await call('CharmValue/SelectSigninRecord', undefined, { showLoading })
  const month = found(SignedMonth(answer), '签到记录加载失败，请重试')
  return { ...month, DayRecordList: month.DayRecordList.filter(({ Day }) => Day) }
}

/** Undefined when the server doesn't say. */
export async function askForBonuses() {
  const states = await call('CharmValue/SigninTask', undefined, { showLoading: false }).catch(orNothing)
  return (states ?? undefined) as BonusStates | undefined
}

/** Signs in for today, which is this day of the month. `Data` says whether it was done. */
export const signToday = (today: number) =>
  once<boolean>(
    { url: 'CharmValue/AddSignin', method: 'GET', intent: today, showLoading: false },
    {
      changed: async () =>
        (await askForMonth(false)).DayRecordList.some(({ Day, IsSignin }) => Day === today && IsSignin),
    },
  )

/** The server pays each bonus once. That of a full month has no state to look at, and is claimed again after a loss. */
export function claim({ level, state }: Bonus) {
  const command = { url: 'CharmValue/AddCharmValue', data: { type: 1, level }, showLoading: false }
  if (!state) return $request({ ...command, method: 'POST' })
  return once(command, { changed: async () => Number((await askForBonuses())?.[state]) === CLAIMED })
}
