import { cents, yuan } from '../../src/shell/text/money.ts'
import { accountByPhone, perUser, secret, type Account } from '../core/accounts.ts'
import { refuse, signedIn, type Call, type Controller } from '../core/call.ts'
import type { TripHandlers } from './handlers.ts'

/** A user of the app as the rental side knows him. Sums are in cents. */
export interface Rider {
  id: number
  account: Account
  /** What he can spend, and how it came: paid in, given, or bought with a member card. */
  wallet: number
  voucher: number
  member: number
  /** Held back for what he rents. */
  deposit: number
  /** The charging card. */
  energy: number
  /** Battery swaps left. */
  frequency: number
  integral: number
  /** The salesman who won him, and his group; '' for none. */
  salesman: string
  group: string
  /** The Alipay account on which he is settled. */
  openidZfb: string
}

export const riderOf = perUser((account): Rider => ({
  id: 500000 + account.UserId,
  account,
  wallet: 0,
  voucher: 0,
  member: 0,
  deposit: 0,
  energy: 0,
  frequency: 0,
  integral: 0,
  salesman: '',
  group: '',
  openidZfb: '',
}))

const riderRecord = ({ id, account, frequency, integral, openidZfb, ...rider }: Rider) => ({
  id,
  nickname: account.UserName,
  avatar: account.UserPicture,
  phone: account.UserPhone,
  wallet: yuan(rider.wallet),
  voucher: yuan(rider.voucher),
  member: yuan(rider.member),
  deposit: yuan(rider.deposit),
  discount: 0,
  energy: yuan(rider.energy),
  frequency,
  integral,
  integralFreeze: 0,
  openidZfb,
})

/** How a sum was made up, so that it can go back to where it came from. */
export type Split = Pick<Rider, 'voucher' | 'member' | 'wallet'>
const pots = ['voucher', 'member', 'wallet'] as const

export const spendable = (rider: Rider) => pots.reduce((sum, pot) => sum + rider[pot], 0)

/** Takes a sum from the rider: what was given first, what he can have paid out last. */
export function spend(rider: Rider, amount: number): Split {
  if (amount > spendable(rider)) refuse('余额不足，请先充值')
  const split = { voucher: 0, member: 0, wallet: 0 }
  for (const pot of pots) {
    split[pot] = Math.min(rider[pot], amount)
    rider[pot] -= split[pot]
    amount -= split[pot]
  }
  return split
}

/** Gives back a part of what was taken, the cash first. */
export function giveBack(rider: Rider, split: Split, amount = pots.reduce((sum, pot) => sum + split[pot], 0)) {
  for (const pot of [...pots].reverse()) {
    const part = Math.min(split[pot], amount)
    rider[pot] += part
    amount -= part
  }
}

const tokens = new Map<string, Account>()
/** The rider whom a rental token names. */
export const riderByToken = (token: string) => {
  const account = tokens.get(token)
  return account && riderOf(account)
}
/** The same for what only a rider may do; an id beside the token has to be his own. */
export function signedInRider(token: string, id?: number) {
  const rider = riderByToken(token)
  return rider && (id === undefined || rider.id === id) ? rider : refuse('请先登录出行服务')
}

/** Lets a user of the app into the rental side. */
export function newToken(account: Account) {
  const token = secret()
  tokens.set(token, account)
  return token
}

/** Whoever rents for a group has a second account, whose number begins with 9 in place of the 1 of phones. */
const groupPhone = ({ UserPhone }: Account) => UserPhone.replace(/^1/, '9')
export const findRider = (phone: string) => riderOf(accountByPhone(phone.replace(/^9/, '1')) ?? refuse('该用户不存在'))

export const riders: TripHandlers = {
  '/MemberUser/getUserById'(call, token) {
    const rider = riderByToken(token)
    return rider?.id === call.number('id') ? riderRecord(rider) : refuse('查询不到用户')
  },
  '/MemberUser/getTokenById': (call, token) => newToken(signedInRider(token, call.number('id')).account),
  '/MemberUser/getUserByPhone'(call, token) {
    signedInRider(token)
    const { UserName: nickname, UserPicture: avatar, UserPhone: phone } = findRider(call.text('phone')).account
    return { nickname, avatar, phone }
  },
  '/MemberUser/updateSalesman'(call, token) {
    signedInRider(token, call.number('id')).salesman = call.text('salesman')
  },
  '/MemberUser/updateAliPay'(call, token) {
    signedInRider(token, call.number('id')).openidZfb = call.text('alipay')
  },
  '/MemberGroup/update'(call, token) {
    signedInRider(token, call.number('userId')).group = call.text('virtualId') || refuse('团队不存在')
  },
  // says yes to a sign-in that has lapsed
  '/MemberGroup/selectByVirtualId': (call, token) =>
    riderByToken(token)?.id === call.number('virtualId') && refuse('身份有效'),
  // nobody rents for a group here
  '/MemberGroup/whether': (call, token) => signedInRider(token, call.number('userid')) && refuse('未加入团租'),
  '/MemberGroup/real': () => refuse('查询不到该用户！'),
  '/MemberGroup/account'(call, token) {
    signedInRider(token)
    const { account, group } = findRider(call.text('phone'))
    return { phone: account.UserPhone, ...(group && { virtual: groupPhone(account) }) }
  },
}

/** The way into the rental side for a user of the app. */
export const riderSignIn: Controller = {
  'TaZeLiTravel/AuthorizationLogin': signedIn(({ user }) => ({
    data: { token: newToken(user), userInfo: riderRecord(riderOf(user)) },
    WechatOpenId: user.wechat ?? '',
  })),
}

/** An amount that a call names in yuan, in cents. */
export function amountOf(call: Call, field: string) {
  const amount = cents(call.text(field))
  return amount > 0 ? amount : refuse('金额有误')
}
