import { askAlipay } from './alipay'
import { isPhone, onForeground } from './runtime'
import { PhoneError, standIn } from './standIn'
import { wechat } from './wechat'

/** Sign-in with an account of another company: each gives something that our server can check there. */
async function account(provider: string) {
  const { value, typed } = await standIn({
    title: `${provider}授权登录`,
    text: '这里代替手机上的授权页面，可以输入任意账号名',
    input: '账号名，例如 小明',
    options: [
      { text: '同意授权', value: 'yes' },
      { text: '拒绝', value: 'no' },
    ],
  })
  if (value !== 'yes') throw new PhoneError('cancelled')
  return typed.trim() || '小明'
}

/** An authorisation code of WeChat. */
export async function signInWithWechat(): Promise<string> {
  if (!isPhone) return `wechat:${await account('微信')}`
  const CapacitorWechat = await wechat()
  const answer = await CapacitorWechat.auth({ scope: 'snsapi_userinfo', state: 'login' })
  if (!answer.code) throw new PhoneError('cancelled')
  return answer.code
}

/** An authorisation code of Alipay, or '' when the person gave none. */
export async function signInWithAlipay(authInfo: string): Promise<string> {
  if (!isPhone) {
    const name = await account('支付宝').catch(() => '')
    return name && `alipay:${name}`
  }
  // a person who comes back by hand brings no address, and an app that isn't there never opens
  const nothing = new Promise<string>(resolve => {
    onForeground(() => setTimeout(resolve, 1000, ''))
    setTimeout(() => document.visibilityState === 'visible' && resolve(''), 15000)
  })
  const returned = await Promise.race([askAlipay(authInfo), nothing])
  return /auth_code=([^&"]+)/.exec(returned)?.[1] ?? ''
}

export async function signInWithApple(): Promise<{ identityToken: string; openId: string }> {
  if (isPhone) {
    const { SignInWithApple } = await import('@capacitor-community/apple-sign-in')
    const { response } = await SignInWithApple.authorize({
      clientId: 'com.shuobei.app',
      redirectURI: '',
      scopes: 'name',
    }).catch(({ message }: Error) => {
      // 1001 is Apple's number for a person who closed the sheet
      throw new PhoneError(message.includes('1001') ? 'cancelled' : 'failed', message)
    })
    return { identityToken: response.identityToken, openId: response.user ?? '' }
  }
  const name = await account('Apple')
  return { identityToken: `apple:${name}`, openId: `apple:${name}` }
}
