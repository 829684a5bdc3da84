import { isRiderPhone } from '../../src/shell/text/checks.ts'
import { cents, yuan } from '../../src/shell/text/money.ts'
import { type Account, accountByPhone, accounts, addAccount, perUser, secret } from '../core/accounts.ts'
import { addAdminGroup } from '../core/admin.ts'
import { type Call, type Controller, refuse, signedIn } from '../core/call.ts'
import { checkCode, sendCode } from '../core/codes.ts'
import type { TripController } from './controller.ts'
import { shopOf } from './shops.ts'

/** A user of the app as the rental side knows him. Sums are in cents. */
export interface Rider {
  id: number
  account: Account
  /** Stands for the group that the user leads, with money and orders of its own. */
  isGroup: boolean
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
  /** He has joined the group since he signed in, and is known by another identity. */
  isOutdated?: boolean
  /** The Alipay account on which he is settled. */
  openidZfb: string
}

const newRider = (account: Account, id: number, isGroup = false): Rider => ({
  id,
  account,
  isGroup,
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
})
export const riderOf = perUser(account => newRider(account, 500000 + account.UserId))
/** The sample account that leads a group. */
const LEADER = '13800000003'
const groupOf = perUser(account => newRider(account, 900000 + account.UserId, true))

const riderRecord = ({ id, account, isGroup, frequency, integral, openidZfb, ...rider }: Rider) => ({
  id,
  nickname: isGroup ? '团购默认昵称' : account.UserName,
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
  openidWx: account.wechat ?? null,
})

/** How much of a payment came from each balance, for refunds. */
export type Split = Pick<Rider, 'voucher' | 'member' | 'wallet'>
const pots = ['voucher', 'member', 'wallet'] as const

export const spendable = (rider: Rider) => pots.reduce((sum, pot) => sum + rider[pot], 0)

const cashFirst = [...pots].reverse()
/** Takes an amount from the rider's balances. By default the wallet comes last, since only that can be withdrawn. */
export function spend(rider: Rider, amount: number, order: readonly (keyof Split)[] = pots): Split {
  if (amount > spendable(rider)) refuse('余额不足，请先充值')
  const split = { voucher: 0, member: 0, wallet: 0 }
  for (const pot of order) {
    split[pot] = Math.min(rider[pot], amount)
    rider[pot] -= split[pot]
    amount -= split[pot]
  }
  return split
}
/** Holds a deposit until the device is returned. */
export function hold(rider: Rider, deposit: number) {
  const split = spend(rider, deposit, cashFirst)
  rider.deposit += deposit
  return split
}

/** Refunds all or a part of a payment, to the wallet first. */
export function giveBack(rider: Rider, split: Split, amount = pots.reduce((sum, pot) => sum + split[pot], 0)) {
  for (const pot of cashFirst) {
    const part = Math.min(split[pot], amount)
    rider[pot] += part
    amount -= part
  }
}

const tokens = new Map<string, Rider>()
/** The rider that a rental token belongs to. */
const riderByToken = (token: string) => tokens.get(token)
/** The same, but refuses without a valid token, or when the given id isn't the rider's own. */
export function signedInRider(token: string, id?: number) {
  const rider = riderByToken(token)
  return rider && (id === undefined || rider.id === id) ? rider : refuse('请先登录出行服务')
}

/** Creates a token for a rider. */
export function newToken(rider: Rider) {
  const token = secret()
  tokens.set(token, rider)
  return token
}
addAdminGroup('出行登录', () =>
  [...new Set(tokens.values())].map(rider => ({
    id: String(rider.id),
    text: `${rider.account.UserPhone}${rider.isGroup ? ' · 团长' : ''}`,
    acts: {
      登录过期() {
        for (const [token, other] of tokens) if (other === rider) tokens.delete(token)
      },
    },
  })),
)

function enter(rider: Rider) {
  rider.isOutdated = false
  return { token: newToken(rider), userInfo: riderRecord(rider) }
}
/** The response to the rental side's own sign-in pages. A group leader gets two roles to choose from. */
function signInRecord(account: Account) {
  const own = enter(riderOf(account))
  if (account.UserPhone !== LEADER) return own
  const { token: token1, userInfo: userInfo1 } = enter(groupOf(account))
  return { ...own, token1, userInfo1 }
}
/** For the codes that the rental side sends. */
const RIDER_CODE = 101
/** WeChat accounts without a phone number, by their temporary id. */
const unbound = new Map<number, string>()

/** Members of a group have a second account, whose phone number begins with 9 instead of 1. */
const groupPhone = ({ UserPhone }: Account) => UserPhone.replace(/^1/, '9')
export const findRider = (phone: string) => riderOf(accountByPhone(phone.replace(/^9/, '1')) ?? refuse('该用户不存在'))

export const riders: TripController = {
  '/MemberSms/getSmsCode'(call) {
    const phone = call.text('phone')
    if (!isRiderPhone(phone)) refuse('手机号输入有误')
    sendCode(call, phone, RIDER_CODE)
  },
  '/MemberUser/userLoginAppByPhone'(call) {
    const phone = call.text('phone')
    checkCode(phone, RIDER_CODE, call.text('authCode'))
    return signInRecord(accountByPhone(phone) ?? refuse('未查询到用户数据'))
  },
  '/MemberUser/userLoginApp'(call) {
    const openid = call.text('openid') || refuse('授权已失效，请重试')
    const account = accounts.find(({ wechat }) => wechat === openid)
    if (account) return signInRecord(account)
    const id = 800001 + unbound.size
    unbound.set(id, openid)
    return { userInfo: { id, nickname: call.text('nickname'), phone: '' } }
  },
  '/MemberUser/addUserPhone'(call) {
    const openid = unbound.get(call.number('id')) ?? refuse('授权已失效，请重试')
    const phone = call.text('phone')
    checkCode(phone, RIDER_CODE, call.text('authCode'))
    const account = accountByPhone(phone) ?? addAccount(phone)
    account.wechat = openid
  },
  /** Only validates, since nothing here depends on the rider's shop. */
  '/MemberUser/userBindShop'(call, token) {
    signedInRider(token, call.number('id'))
    shopOf(call)
  },
  '/MemberUser/getUserById'(call, token) {
    const rider = riderByToken(token)
    return rider?.id === call.number('id') ? riderRecord(rider) : refuse('查询不到用户')
  },
  '/MemberUser/consumable': (call, token) => yuan(spendable(signedInRider(token, call.number('id')))),
  '/MemberUser/getTokenById': (call, token) => newToken(signedInRider(token, call.number('id'))),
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
    const group = call.text('virtualId') || refuse('团队不存在')
    Object.assign(signedInRider(token, call.number('userId')), { group, isOutdated: true })
  },
  '/MemberGroup/selectByVirtualId'(call, token) {
    if (!signedInRider(token, call.number('virtualId')).isOutdated) refuse('未查询到团队')
  },
  '/MemberGroup/whether'(call, token) {
    const { isGroup, group } = signedInRider(token, call.number('userid'))
    if (!isGroup && !group) refuse('未加入团租')
  },
  '/MemberGroup/real'(call, token) {
    const { isGroup, account } = signedInRider(token, call.number('virtualId'))
    return isGroup ? riderRecord(riderOf(account)) : refuse('查询不到该用户！')
  },
  '/MemberGroup/account'(call, token) {
    signedInRider(token)
    const { account, group } = findRider(call.text('phone'))
    return { phone: account.UserPhone, ...(group && { virtual: groupPhone(account) }) }
  },
}

/** Signs users of the app in to the rental side. */
export const riderSignIn: Controller = {
  'TaZeLiTravel/AuthorizationLogin': signedIn(({ user }) => ({
    data: enter(riderOf(user)),
    WechatOpenId: user.wechat ?? '',
  })),
}

/** An amount field in yuan, converted to cents. */
export function amountOf(call: Call, field: string) {
  const amount = cents(call.text(field))
  return amount > 0 ? amount : refuse('金额有误')
}
