import { type Account, addUserFacts, perUser } from './accounts.ts'
import { refuse } from './call.ts'
import { now } from './clock.ts'

/** What points are for, by the `CharmType` of the API. */
export const PointKind = {
  PURCHASE: 1,
  BROWSING: 2,
  RECOMMENDING: 3,
  HELPING: 4,
  SOCIAL: 5,
  REVIEW: 6,
  SIGNING_IN: 7,
  SALES: 8,
  GIFT: 9,
  TEN_DAYS: 10,
  TWENTY_DAYS: 11,
  FULL_MONTH: 12,
} as const
export type PointKind = (typeof PointKind)[keyof typeof PointKind]

export interface Credit {
  kind: PointKind
  points: number
  /** When it was collected, 0 until then. */
  received: number
}

const ledger = perUser(() => ({ balance: 0, credits: [] as Credit[] }))

export const pointsOf = (account: Account) => ledger(account).balance

/** The collected points of a user, the newest first. */
export const creditsOf = (account: Account) =>
  ledger(account)
    .credits.filter(({ received }) => received)
    .sort((one, other) => other.received - one.received)
export const waitingCredits = (account: Account) => ledger(account).credits.filter(({ received }) => !received)

/** Points that the user has yet to collect. */
export function promisePoints(account: Account, points: number, kind: PointKind) {
  const credit: Credit = { kind, points, received: 0 }
  if (points > 0) ledger(account).credits.unshift(credit)
  return credit
}

function receive(account: Account, credit: Credit) {
  credit.received = now()
  ledger(account).balance += credit.points
}

/** Points that are added to the balance at once. */
export const addPoints = (account: Account, points: number, kind: PointKind) =>
  receive(account, promisePoints(account, points, kind))

/** Adds the waiting points of one kind, or of all, to the balance. */
export function collectPoints(account: Account, kind?: number) {
  for (const credit of waitingCredits(account)) if (!kind || credit.kind === kind) receive(account, credit)
}

export function spendPoints(account: Account, points: number) {
  const own = ledger(account)
  if (own.balance < points) refuse('M力值不足')
  own.balance -= points
}

addUserFacts(account => ({ UserIntegral: pointsOf(account) }))
