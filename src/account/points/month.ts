export interface SignedDay {
  /** Day of the month, from 1. */
  Day: number
  IsSignin: boolean
}
/** What the server tells about the bonuses for ten and for twenty days. */
export type BonusStates = Partial<Record<'SignInAward10' | 'SignInAward20', number | string>>
export const CLAIMABLE = 1
export const CLAIMED = 2

export interface Bonus {
  /** By which it is claimed. */
  level: 1 | 2 | 3
  name: string
  points: number
  /** Where its state stands. That of a full month is told nowhere. */
  state?: keyof BonusStates
}
export const bonuses: Bonus[] = [
  { level: 1, name: '累签10天奖', points: 5, state: 'SignInAward10' },
  { level: 2, name: '累签20天奖', points: 10, state: 'SignInAward20' },
  { level: 3, name: '满签奖', points: 15 },
]

/** Are there enough signed days for a bonus? */
export function isReached({ level }: Bonus, days: SignedDay[]) {
  const signed = days.filter(({ IsSignin }) => IsSignin).length
  return signed >= 10 && (level < 2 || signed >= 20) && (level < 3 || signed === days.length)
}

/** The states after one more day was signed: a bonus that has come within reach can be claimed. */
export function afterSigning(states: BonusStates, days: SignedDay[]): BonusStates {
  const opened = bonuses.filter(bonus => bonus.state && Number(states[bonus.state]) === 0 && isReached(bonus, days))
  return { ...states, ...Object.fromEntries(opened.map(({ state }) => [state, CLAIMABLE])) }
}

/** How full the bar of each bonus is, in percent: each takes ten of the signed days. */
export const barsOf = (signed: number) => [0, 10, 20].map(from => Math.min(100, Math.max(0, (signed - from) * 10)))

const numerals = ['一', '二', '三', '四', '五', '六', '七', '八', '九', '十', '十一', '十二']
export const monthName = (date: Date) => `${numerals[date.getMonth()]}月`
/** The cells that stay empty before the first of the month, in weeks that begin on Sunday. */
export const emptyCells = (date: Date) => new Date(date.getFullYear(), date.getMonth(), 1).getDay()
