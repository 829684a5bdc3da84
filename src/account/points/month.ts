import { flag, number, optional, type Read, record } from '@/shell/api/record'

export const SignedDay = record({
  /** Day of the month, from 1. */
  Day: number,
  IsSignin: flag,
})
export type SignedDay = Read<typeof SignedDay>

/** The states of the bonuses for ten and for twenty days. */
export const BonusStates = record({ SignInAward10: optional(number), SignInAward20: optional(number) })
export type BonusStates = Partial<Read<typeof BonusStates>>
export const CLAIMABLE = 1
export const CLAIMED = 2

export interface Bonus {
  /** The server's number for it. */
  level: 1 | 2 | 3
  name: string
  points: number
  /** The field with its state. The server doesn't send that of a full month. */
  state?: keyof BonusStates
}
export const bonuses: Bonus[] = [
  { level: 1, name: '累签10天奖', points: 5, state: 'SignInAward10' },
  { level: 2, name: '累签20天奖', points: 10, state: 'SignInAward20' },
  { level: 3, name: '满签奖', points: 15 },
]

/** Whether there are enough signed days for a bonus. */
export function isReached({ level }: Bonus, days: SignedDay[]) {
  const signed = days.filter(({ IsSignin }) => IsSignin).length
  return signed >= 10 && (level < 2 || signed >= 20) && (level < 3 || signed === days.length)
}

/** The states after one more day was signed: a bonus that is reached now can be claimed. */
export function afterSigning(states: BonusStates, days: SignedDay[]): BonusStates {
  const opened = bonuses.filter(bonus => bonus.state && states[bonus.state] === 0 && isReached(bonus, days))
  return { ...states, ...Object.fromEntries(opened.map(({ state }) => [state, CLAIMABLE])) }
}

/** How full the bar of each bonus is, in percent: each takes ten of the signed days. */
export const barsOf = (signed: number) => [0, 10, 20].map(from => Math.min(100, Math.max(0, (signed - from) * 10)))

const numerals = ['一', '二', '三', '四', '五', '六', '七', '八', '九', '十', '十一', '十二']
export const monthName = (date: Date) => `${numerals[date.getMonth()]}月`
/** The cells that stay empty before the first of the month, in weeks that begin on Sunday. */
export const emptyCells = (date: Date) => new Date(date.getFullYear(), date.getMonth(), 1).getDay()
