import { complete } from '@/shell/api/answer'
import { once } from '@/shell/api/once'
import { $request } from '@/shell/api/request'
import { CLAIMED, type Bonus, type BonusStates, type SignedDay } from './month'

/** The days of this month, how many of them are signed as the server counts them, and its rules. */
export interface SignedMonth {
  DayRecordList: SignedDay[]
  SigninNum: number
  rules: string
}

export async function askForMonth(): Promise<SignedMonth> {
  const { Data } = await $request<SignedMonth | null>({ url: 'CharmValue/SelectSigninRecord' })
  const month = complete(Data ?? ({} as SignedMonth), {
    lists: ['DayRecordList'],
    numbers: ['SigninNum'],
    texts: ['rules'],
  })
  const days = month.DayRecordList.map(day => complete(day, { numbers: ['Day'] }))
  return { ...month, DayRecordList: days.filter(({ Day }) => Day) }
}

export async function askForBonuses(): Promise<BonusStates> {
  const { Data } = await $request<BonusStates | null>({ url: 'CharmValue/SigninTask', showLoading: false })
  return Data ?? {}
}

/** Signs in for today, which is this day of the month. `Data` says whether it was done. */
export const signToday = (today: number) =>
  once<boolean>(
    { url: 'CharmValue/AddSignin', method: 'GET', showLoading: false },
    {
      changed: async () => (await askForMonth()).DayRecordList.some(({ Day, IsSignin }) => Day === today && IsSignin),
    },
  )

/** The server pays each bonus once. */
export const claim = ({ level, state }: Bonus) =>
  once(
    { url: 'CharmValue/AddCharmValue', data: { type: 1, level } },
    { changed: async () => !!state && Number((await askForBonuses())[state]) === CLAIMED },
  )
