import { type Account, perUser } from './accounts.ts'
import { refuse } from './call.ts'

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
