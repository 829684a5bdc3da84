import { PhoneError } from '@/platform/phoneError'
import { signInWithAlipay, signInWithApple, signInWithWechat } from '@/platform/signIn'
import { hasWechat } from '@/platform/wechat'
import { call } from '../api/call'
import { text } from '../api/record'
import { notice } from '../page/dialogs'

// Signs in with an account of another company. Each resolves with what the server checks there, or with undefined when
// that fails or the user cancels, who has been told what he has to know.

export async function proveWechat() {
  if (!(await hasWechat())) return void notice('没有微信登录授权服务')
  const code = await signInWithWechat().catch(() => '')
  return code ? { code } : undefined
}

export async function proveAlipay() {
  const authCode = await signInWithAlipay(await call('Login/GetAppLoginString').then(text))
  return authCode ? { authCode } : void notice('授权失败')
}

export const proveApple = () =>
  signInWithApple().catch((error): undefined => {
    if (!(error instanceof PhoneError)) throw error
    if (error.reason !== 'cancelled') notice(error.message)
  })
