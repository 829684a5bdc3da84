import { accountByPhone, changePhone } from '../core/accounts.ts'
import { type Controller, refuse, signedIn, type SignedInCall } from '../core/call.ts'
import { checkCode } from '../core/codes.ts'
import { checkPayPassword, hasPayPassword, setPayPassword } from '../core/payPassword.ts'

/** The purposes of codes. */
const RECOVERY = 2
const NEW_PHONE = 5

const mobile = /^1[3-9]\d{9}$/

/** The new password, which is sent twice. */
function newPassword(call: SignedInCall) {
  const digest = call.text('payPwd')
  if (digest !== call.text('confirmPayPwd')) refuse('两次输入密码不匹配，请重新输入')
  return digest
}

/** The phone number of the request, which has to be the account's own. */
function ownPhone(call: SignedInCall) {
  if (call.text('phone') !== call.user.UserPhone) refuse('手机号与当前账号不符')
  return call.user.UserPhone
}

export const security: Controller = {
  'PayPwd/SetupPayPwd': signedIn(call => {
    if (hasPayPassword(call.user)) refuse('您已设置过支付密码')
    setPayPassword(call.user, newPassword(call))
  }),
  'PayPwd/UpdatePayPwd': signedIn(call => {
    const digest = newPassword(call)
    checkPayPassword(call.user, call.text('oldPayPwd'))
    setPayPassword(call.user, digest)
  }),
  'PayPwd/RetrievePayPwd': signedIn(call => {
    const digest = newPassword(call)
    checkCode(ownPhone(call), RECOVERY, call.text('code'))
    setPayPassword(call.user, digest)
  }),

  // the code stays valid, since it is sent again with the new number
  'User/UserUsedPhoneVerify': signedIn(call => checkCode(ownPhone(call), NEW_PHONE, call.text('code'), true)),
  'User/UpdateUserPhone': signedIn(call => {
    const phone = ownPhone(call)
    const newPhone = call.text('newPhone')
    if (!mobile.test(newPhone)) refuse('请输入正确的手机号')
    if (newPhone === phone) refuse('新手机号与当前手机号相同')
    const codes = [
      [phone, call.text('code')],
      [newPhone, call.text('newCode')],
    ]
    // both codes stay valid after a refusal
    for (const [number, code] of codes) checkCode(number, NEW_PHONE, code, true)
    if (accountByPhone(newPhone)) refuse('该手机号已注册其他账号')
    for (const [number, code] of codes) checkCode(number, NEW_PHONE, code)
    changePhone(call.user, newPhone)
  }),
  'User/GetUpdatePhoneVerifyMethod': signedIn(() =>
    JSON.stringify({ UpdatePhoneVerifyMethodEnum: { 原手机号短信验证: 1 } }),
  ),
}
