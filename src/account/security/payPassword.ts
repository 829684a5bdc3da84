import { ref } from 'vue'
import { call } from '@/shell/api/call'
import { Failed, Refused } from '@/shell/api/errors'
import { flag, record } from '@/shell/api/record'
import type { Result } from '@/shell/parts'
import { payPwdDigest } from '@/shell/session/payPassword'

const Existing = record({ Status: flag })
export const hasPayPassword = async () => !!(await call('PayPwd/ExistPayPwd').then(Existing))?.Status

interface Passwords {
  payPwd: string
  confirmPayPwd: string
  oldPayPwd?: string
}

/**
 * Sends new pay passwords, as digests only, and has the content of the result dialog. `isDone` asks the server after a
 * lost response, where it can tell.
 */
export function usePayPwdChange(url: string, action: '设置' | '修改', isDone?: () => Promise<boolean>) {
  const result = ref<Result>()

  function match({ payPwd, confirmPayPwd }: Passwords) {
    if (payPwd === confirmPayPwd) return true
    result.value = { isSuccess: false, header: `密码${action}失败`, main: '两次输入密码不匹配，请重新输入' }
    return false
  }

  async function send({ payPwd, confirmPayPwd, oldPayPwd }: Passwords, proof: object = {}) {
    const old = oldPayPwd === undefined ? {} : { oldPayPwd: payPwdDigest(oldPayPwd) }
    try {
      await call(url, { payPwd: payPwdDigest(payPwd), confirmPayPwd: payPwdDigest(confirmPayPwd), ...old, ...proof })
    } catch (error) {
      if (!(error instanceof Failed)) throw error
      const fail = (header: string, main: string) => void (result.value = { isSuccess: false, header, main })
      if (error instanceof Refused) return fail('密码设置失败', error.message)
      if (!isDone) return fail('没有收到结果', '新密码可能已经生效，请先用新密码试一次')
      if (!(await isDone())) throw error
    }
    const main = `您的密码${action}成功，请牢记您的支付密码\n祝您购物愉快`
    result.value = { isSuccess: true, header: `密码${action}成功`, main }
  }
  return { result, match, send }
}
