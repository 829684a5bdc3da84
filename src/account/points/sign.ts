import { call, mustHave, quietCall } from '@/shell/api/call'
import { orNothing } from '@/shell/api/errors'
import { callOnce } from '@/shell/api/once'
import { flag, list, number, type Read, record, text } from '@/shell/api/record'
import { type Bonus, BonusStates, CLAIMED, SignedDay } from './month'

/** The days of this month, how many of them are signed as the server counts them, and the rules. */
const SignedMonth = record({
  DayRecordList: list(SignedDay),
  SigninNum: number,
  rules: text,
})
export type SignedMonth = Read<typeof SignedMonth>

export async function askForMonth(showLoading = true): Promise<SignedMonth> {
  const answer = await call('CharmValue/SelectSigninRecord', undefined, { showLoading })
  const month = mustHave(SignedMonth(answer), '签到记录加载失败，请重试')
  return { ...month, DayRecordList: month.DayRecordList.filter(({ Day }) => Day) }
}

const readBonuses = () => quietCall('CharmValue/SigninTask').then(BonusStates)
/** Undefined when the server refuses: the page does without. */
export const askForBonuses = () => readBonuses().catch(orNothing)

/** Signs in for today, which is this day of the month. Returns whether the server has counted the day. */
export async function signToday(today: number) {
  const changed = async () =>
    (await askForMonth(false)).DayRecordList.some(({ Day, IsSignin }) => Day === today && IsSignin)
  return flag(await callOnce('CharmValue/AddSignin', {}, { method: 'GET', showLoading: false, changed }))
}

/** The server pays each bonus once. That of a full month has no state to check, and is claimed again after a loss. */
export function claim({ level, state }: Bonus) {
  const [url, data] = ['CharmValue/AddCharmValue', { type: 1, level }]
  if (!state) return call(url, data)
  const changed = async () => (await readBonuses())?.[state] === CLAIMED
  return callOnce(url, data, { changed })
}
