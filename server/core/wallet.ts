import { yuan } from '../../src/shell/text/money.ts'
import { type Account, addUserFacts, perUser } from './accounts.ts'
import { refuse } from './call.ts'
import { now, stamp } from './clock.ts'

export interface Movement {
  id: number
  time: number
  /** In cents, like every sum here; above 0 came in, below 0 went out. */
  amount: number
  title: string
  /** The balance after it. */
  left: number
  /** The order or payment it belongs to. */
  code: string
}

const wallet = perUser(() => ({ balance: 0, movements: [] as Movement[], memberUntil: 0 }))
let movements = 0

export const balanceOf = (account: Account) => wallet(account).balance
export const movementsOf = (account: Account) => wallet(account).movements

/** Changes the balance, which never goes below zero. The newest movement stands first. */
export function move(account: Account, amount: number, title: string, code = '') {
  const own = wallet(account)
  if (own.balance + amount < 0) refuse('账户余额不足')
  own.balance += amount
  own.movements.unshift({ id: ++movements, time: now(), amount, title, left: own.balance, code })
}

export const isMember = (account?: Account) => !!account && wallet(account).memberUntil > now()
export function extendMembership(account: Account, days: number) {
  const own = wallet(account)
  own.memberUntil = Math.max(own.memberUntil, now()) + days * 86400000
}

addUserFacts(account => ({
  AccountBalance: yuan(balanceOf(account)),
  IsUserMembership: isMember(account),
  MembershipEndTime: isMember(account) ? stamp(wallet(account).memberUntil).slice(0, 10) : '',
}))
