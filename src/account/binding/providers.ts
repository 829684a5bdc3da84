import { appVersion } from '@/platform/runtime'
import { signInWithAlipay, signInWithApple, signInWithWechat } from '@/platform/signIn'
import { PhoneError } from '@/platform/standIn'
import { hasWechat } from '@/platform/wechat'
import { notice } from '@/shell/page/dialogs'
import { $request } from '@/shell/api/request'

export interface Provider {
  name: string
  title: string
  icon: string
  /** The button while nothing is bound. */
  button: string
  /** Binds the account whose proof it is sent. */
  url: string
  /** Signs in there for that proof; nothing when there is none. */
  prove: () => Promise<object | undefined>
}

/** By the number that addresses name them with. */
export const providers: Record<string, Provider | undefined> = {
  0: {
    name: '微信',
    title: '微信账户',
    icon: 'i-mingcute-wechat-fill text-[#07c160]',
    button: '绑定微信',
    url: 'BindWechatOrAlipay/BindWechatAccount',
    async prove() {
      if (!(await hasWechat())) return void notice('没有微信登录授权服务')
      const code = await signInWithWechat().catch(() => '')
      return code ? { code } : undefined
    },
  },
  1: {
    name: '支付宝',
    title: '支付宝账户',
    icon: 'i-mingcute-alipay-fill text-[#1677ff]',
    button: '绑定支付宝',
    url: 'BindWechatOrAlipay/BindAlipayAccount',
    async prove() {
      const { ErrorCode, Data, Msg } = await $request({ url: 'Login/GetAppLoginString' })
      if (ErrorCode !== 200) return void notice(Msg)
      const authCode = await signInWithAlipay(Data)
      return authCode ? { authCode } : void notice('授权失败')
    },
  },
  2: {
    name: 'Apple',
    title: 'Apple账户',
    icon: 'i-mingcute-apple-fill',
    button: '绑定Apple账号',
    url: 'BindWechatOrAlipay/BindAppleAccount',
    async prove() {
      const { versionName } = await appVersion()
      try {
        return { ...(await signInWithApple()), versionNumber: versionName, actionType: 1 }
      } catch (error) {
        if (!(error instanceof PhoneError)) throw error
        if (error.reason !== 'cancelled') notice(error.message)
      }
    },
  },
}
