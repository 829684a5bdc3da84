import { ref } from 'vue'
import { isLost } from '@/shell/api/errors'
import { payPwdDigest } from '@/shell/session/payPassword'
import { $request } from '@/shell/api/request'
import type { Result } from '@/shell/parts/ResultDialog.vue'

interface Passwords {
  payPwd: string
  confirmPayPwd: string
  oldPayPwd?: string
}

/**
 * Sends new passwords, as digests only, and holds what the result dialog tells. `action` is "设置" or "修改". Where the
 * server can be asked whether it is done, `isDone` settles an answer that got lost.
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
    const answer = await $request({
      url,
      method: 'POST',
      data: { payPwd: payPwdDigest(payPwd), confirmPayPwd: payPwdDigest(confirmPayPwd), ...old, ...proof },
    }).catch(async error => {
      if (!isLost(error) || (isDone && !(await isDone()))) throw error
      return isDone && { ErrorCode: 200, Msg: '' }
    })
    if (!answer) {
      const main = '新密码可能已经生效，请先用新密码试一次'
      return void (result.value = { isSuccess: false, header: '没有收到结果', main })
    }
    const isSuccess = answer.ErrorCode === 200
    result.value = isSuccess
      ? { isSuccess, header: `密码${action}成功`, main: `您的密码${action}成功，请牢记您的支付密码\n祝您购物愉快` }
      : { isSuccess, header: '密码设置失败', main: answer.Msg }
  }
  return { result, match, send }
}
