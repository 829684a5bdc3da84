import { yuan } from '../../src/shell/text/money.ts'
import { addUserFacts, perUser, type Account } from './accounts.ts'
import { refuse } from './call.ts'
import { now } from './clock.ts'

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

// The pay password arrives as a digest and is kept as such.
interface PayPassword {
  digest: string
  tries: number
  lockedUntil: number
}
const MOST_TRIES = 5
const LOCK = 3 * 3600000
const password = perUser<PayPassword>(() => ({ digest: '', tries: MOST_TRIES, lockedUntil: 0 }))

export const hasPayPassword = (account: Account) => !!password(account).digest
export function setPayPassword(account: Account, digest: string) {
  if (!/^[0-9A-F]{40}$/.test(digest)) refuse('支付密码格式有误')
  Object.assign(password(account), { digest, tries: MOST_TRIES, lockedUntil: 0 })
}

/** Why no pay password may be typed now, or ''. */
export function payPasswordLock(account: Account) {
  const minutes = Math.ceil((password(account).lockedUntil - Date.now()) / 60000)
  return minutes > 0 ? `支付密码错误次数过多，请${minutes}分钟后再试` : ''
}

export function checkPayPassword(account: Account, digest: string) {
  const own = password(account)
  const lock = payPasswordLock(account)
  if (lock) refuse(lock)
  if (!own.digest) refuse('您暂未设置支付密码')
  if (own.digest === digest) return void (own.tries = MOST_TRIES)
  own.tries--
  if (own.tries > 0) refuse(`支付密码错误，还可以输入${own.tries}次`)
  Object.assign(own, { tries: MOST_TRIES, lockedUntil: Date.now() + LOCK })
  refuse('支付密码错误次数过多，请稍后再试')
}

addUserFacts(account => ({
  AccountBalance: yuan(balanceOf(account)),
  IsUserMembership: isMember(account),
  MembershipEndTime: isMember(account) ? stamp(wallet(account).memberUntil).slice(0, 10) : '',
}))

let orders = 0
/** The number by which people name an order: its time and four more digits, which tell orders of one second apart. */
export const orderCode = (created: number) =>
  stamp(created).replace(/\D/g, '') + String(++orders % 10000).padStart(4, '0')

/** A moment as servers write it: China local time without a zone. */
export function stamp(time: Date | number) {
  const date = new Date(time)
  const two = (value: number) => String(value).padStart(2, '0')
  return (
    [date.getFullYear(), two(date.getMonth() + 1), two(date.getDate())].join('-') +
    ' ' +
    [date.getHours(), date.getMinutes(), date.getSeconds()].map(two).join(':')
  )
}
