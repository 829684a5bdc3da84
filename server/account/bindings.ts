import { type Account, accounts, perUser } from '../core/accounts.ts'
import { type Controller, refuse, signedIn } from '../core/call.ts'
import { checkCode } from '../core/codes.ts'
import { storeOf } from '../merchant/storeModel.ts'
import { bankCardsOf } from './bankCardModel.ts'

const MOST_TRIES = 5
const PASS = 10 * 60000
/** The security check that a store owner passes before binding WeChat or Alipay. */
const check = perUser(() => ({ tries: MOST_TRIES, passedUntil: 0 }))

const providers = {
  wechat: { text: '微信', field: 'WechatUserName' },
  alipay: { text: '支付宝', field: 'AlipayUserName' },
  apple: { text: 'Apple', field: 'AppleOpenId' },
} as const
type Provider = keyof typeof providers

const nameOf = (account: Account, provider: Provider) => account[provider]?.split(':')[1] ?? ''

/** Binds an account of a provider in place of an earlier one. `code` is the field with the proof of its sign-in. */
const bind = (provider: Provider, code: string) =>
  signedIn(call => {
    const { text, field } = providers[provider]
    const given = call.text(code)
    if (!given.startsWith(`${provider}:`)) refuse('授权已失效，请重试')
    const isOwner = [0, 1].includes(storeOf(call.user).AuditStatus)
    if (isOwner && provider !== 'apple' && check(call.user).passedUntil < Date.now()) refuse('请先完成安全验证')
    if (accounts.some(other => other !== call.user && other[provider] === given)) refuse(`该${text}账号已绑定其他用户`)
    call.user[provider] = given
    return { [field]: nameOf(call.user, provider) }
  })

export const bindings: Controller = {
  'User/BindingAccountVerification': signedIn(call => {
    const store = storeOf(call.user)
    const own = check(call.user)
    if (store.isDisabled) return { ShopStat: false }
    if (call.text('phone') !== call.user.UserPhone) refuse('手机号与当前账号不符')
    checkCode(call.user.UserPhone, 7, call.text('code'), true)
    if (call.decoded('idCardNO') !== store.idCard) {
      if (--own.tries > 0) refuse(`身份证号与申请店铺时不一致，还可以输入${own.tries}次`)
      store.isDisabled = true
      return { ShopStat: false }
    }
    checkCode(call.user.UserPhone, 7, call.text('code'))
    Object.assign(own, { tries: MOST_TRIES, passedUntil: Date.now() + PASS })
    return { ShopStat: true }
  }),
  'BindWechatOrAlipay/IfBindWechatOrAlipay': signedIn(({ user }) => ({
    WechatUserName: nameOf(user, 'wechat'),
    AlipayUserName: nameOf(user, 'alipay'),
    AppleOpenId: nameOf(user, 'apple'),
    bankList: bankCardsOf(user),
  })),
  'BindWechatOrAlipay/BindWechatAccount': bind('wechat', 'code'),
  'BindWechatOrAlipay/BindAlipayAccount': bind('alipay', 'authCode'),
  'BindWechatOrAlipay/BindAppleAccount': bind('apple', 'identityToken'),
}
