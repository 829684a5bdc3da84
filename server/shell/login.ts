/*
 * Signs people in by phone code or through a provider, then has them complete a profile. A
 * provider sign-in that matches no account waits in `waiting` until User/ExistsUser has checked a
 * phone code and tied the provider's name to that phone's account. An account without a profile
 * gets a token instead of the full answer, and User/SetUserInformation ends that token and hands
 * out a new one.
 */
import { profileOf } from '../account/profile.ts'
import {
  type Account,
  accountByPhone,
  accountByToken,
  accounts,
  addAccount,
  endToken,
  newToken,
  secret,
} from '../core/accounts.ts'
import { type Call, type Controller, refuse } from '../core/call.ts'
import { checkCode, sendCode } from '../core/codes.ts'
import { welcome } from '../social/people.ts'

/**
 * Eleven digits: 1, then 3 to 9, then nine more, so 12345678901 does not match.
 */
const mobile = /^1[3-9]\d{9}$/

/**
 * Each call issues a new token, so build this once per sign-in.
 */
const loginAnswer = (account: Account, call: Call) => ({
  Token: newToken(account),
  UserSig: account.UserSig,
  IMSig: account.IMSig,
  ActionType: call.number('ActionType') ? 1 : 0,
  MoviesUrl: call.number('ActionType') ? `${call.origin}/services/movies` : '',
})

/** The field by which an account of another company is named until a phone is bound to it. */
const idFields = { wechat: 'Unionid', alipay: 'AlipayUserId', apple: 'AppleOpenId' } as const
type Provider = keyof typeof idFields

/** Sign-ins that wait for a phone, by the id handed out for them and by their onboarding token. */
const waiting = new Map<string, { provider: Provider; name: string }>()

function providerLogin(provider: Provider, codeField: string) {
  return (call: Call) => {
    const name = call.text(codeField)
    // The name keeps its provider prefix, and User/ExistsUser later offers the part after the
    // colon as the nickname: `wechat:Ann` gives Ann.
    if (!name.startsWith(`${provider}:`)) refuse('授权已失效，请重试')
    const account = accounts.find(account => account[provider] === name)
    if (account?.hasProfile) return loginAnswer(account, call)
    // A phone is bound but the profile was never filled in, so the app can go straight on to
    // User/SetUserInformation with this token.
    if (account) return { Token: newToken(account), Phone: account.UserPhone }
    // Apple's own id of the account comes with the call, the others get theirs from us
    const id = call.text('openId') || secret()
    const Token = secret()
    // Two keys lead to one sign-in: User/ExistsUser looks it up by id, User/SetUserInformation by
    // token.
    waiting.set(id, { provider, name }).set(Token, { provider, name })
    return { [idFields[provider]]: id, Token }
  }
}

export const login: Controller = {
  'Login/GetPhoneCode'(call) {
    const phone = call.text('phone')
    if (!mobile.test(phone)) refuse('请输入正确的手机号')
    sendCode(call, phone, call.number('codeType', 1))
  },
  'Login/PhoneLogin'(call) {
    const phone = call.text('phone')
    // Comes before the lookup, so that no account is added for a phone whose code has not been
    // checked.
    checkCode(phone, 1, call.text('code'))
    const account = accountByPhone(phone) ?? addAccount(phone)
    return account.hasProfile ? { Data: loginAnswer(account, call) } : { IfWriteUserInfo: 0, Token: newToken(account) }
  },
  'Login/GetAppLoginString': () => 'apiname=com.alipay.account.auth&app_name=mc&scope=kuaijie',
  'Login/WechatLogin': providerLogin('wechat', 'code'),
  'Login/AlipayLogin': providerLogin('alipay', 'authCode'),
  'Login/AppleLogin'(call) {
    const answer: Record<string, unknown> = providerLogin('apple', 'identityToken')(call)
    // the flag has the other sense here: true means that a phone is bound
    return { ...answer, IfWriteUserInfo: !answer.AppleOpenId }
  },
  'User/ExistsUser'(call) {
    const phone = call.text('Phone')
    // Takes the first provider field that is filled in. The second argument of map keeps `call` as
    // `this` inside the method.
    const id = Object.values(idFields).map(call.text, call).find(Boolean) ?? ''
    const { provider, name } = waiting.get(id) ?? refuse('授权已失效，请重试')
    checkCode(phone, 1, call.text('Code'))
    const account = accountByPhone(phone) ?? addAccount(phone)
    // From here on the provider's sign-in finds this account, and so does the waiting token in
    // User/SetUserInformation.
    account[provider] = name
    if (account.hasProfile) return { Data: loginAnswer(account, call) }
    // No token goes out here: the app goes on with the one from the provider sign-in.
    return { UserName: name.split(':')[1], UserPicture: '', UserSex: 0 }
  },
  'User/SetUserInformation'(call) {
    const token = call.text('Token')
    const bound = waiting.get(token)
    const account =
      accountByToken(token) ??
      (bound && accounts.find(account => account[bound.provider] === bound.name)) ??
      refuse('登录已失效，请重新登录')
    if (!call.text('userName')) refuse('请输入昵称')
    Object.assign(account, {
      UserName: call.text('userName'),
      UserPicture: call.text('UserPicture') || account.UserPicture,
      UserSex: call.number('UserSex'),
      UserBirthday: call.text('userBirthday'),
      hasProfile: true,
    })
    Object.assign(profileOf(account), { tagIds: call.list('tagId'), UserOccupation: call.text('UserOccupation') })
    welcome(account)
    endToken(token)
    waiting.delete(token)
    return { data: { Token: newToken(account) }, UserSig: account.UserSig, IMSig: account.IMSig }
  },
  'Login/Logout': call => void endToken(call.token),
}
