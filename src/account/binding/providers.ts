import type { Component } from 'vue'
import AlipayFill from '~icons/mingcute/alipay-fill'
import AppleFill from '~icons/mingcute/apple-fill'
import WechatFill from '~icons/mingcute/wechat-fill'
import { appVersion } from '@/platform/runtime'
import { call } from '@/shell/api/call'
import { type Read, record, text } from '@/shell/api/record'
import { proveAlipay, proveApple, proveWechat } from '@/shell/login/proofs'

/** The numbers of the providers in page addresses and in the security check. */
export const WECHAT = 0
export const ALIPAY = 1
export const APPLE = 2

/** The names of the accounts that are bound, '' for none. */
export const Bindings = record({ WechatUserName: text, AlipayUserName: text, AppleOpenId: text })
export const askForBindings = () => call('BindWechatOrAlipay/IfBindWechatOrAlipay', {}).then(Bindings)

interface Provider {
  name: string
  title: string
  icon: Component
  color?: string
  /** The button while nothing is bound. */
  button: string
  /** Binds the account that the proof belongs to. */
  url: string
  /** The field with the name of the bound account. */
  field: keyof Read<typeof Bindings>
  /** Signs in with the provider. Resolves with undefined when that fails or the user cancels. */
  prove: () => Promise<object | undefined>
}

export const providers: Record<string, Provider | undefined> = {
  [WECHAT]: {
    name: '微信',
    title: '微信账户',
    icon: WechatFill,
    color: 'text-[#07c160]',
    button: '绑定微信',
    url: 'BindWechatOrAlipay/BindWechatAccount',
    field: 'WechatUserName',
    prove: proveWechat,
  },
  [ALIPAY]: {
    name: '支付宝',
    title: '支付宝账户',
    icon: AlipayFill,
    color: 'text-[#1677ff]',
    button: '绑定支付宝',
    url: 'BindWechatOrAlipay/BindAlipayAccount',
    field: 'AlipayUserName',
    prove: proveAlipay,
  },
  [APPLE]: {
    name: 'Apple',
    title: 'Apple账户',
    icon: AppleFill,
    button: '绑定Apple账号',
    url: 'BindWechatOrAlipay/BindAppleAccount',
    field: 'AppleOpenId',
    async prove() {
      const { versionName } = await appVersion()
      const proof = await proveApple()
      return proof && { ...proof, versionNumber: versionName, actionType: 1 }
    },
  },
}
