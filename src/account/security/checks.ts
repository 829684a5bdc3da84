import { between, type Check, isMobile, matches, required } from '@/shell/text/checks'

const digits = (empty: string, format: string) => [
  required(empty),
  between(6, 6, '支付密码长度在6 个字符'),
  matches(/^\d{6}$/, format),
]

export const payPwdChecks = {
  oldPayPwd: digits('请填写原始密码', '输入正确格式的支付密码'),
  /** The first password. */
  payPwd: digits('请填写支付密码', '输入正确格式的支付密码'),
  newPayPwd: digits('请填写新支付密码', '输入正确格式的支付密码'),
  confirmPayPwd: digits('请填写确认支付密码', '输入正确格式的确认支付密码'),
}

const mobile: Check = value => (isMobile(value) ? '' : '输入正确格式的手机号')

export const newPhoneChecks = {
  phone: [required('请输入手机号'), between(11, 11, '手机号长度在 11 到 11 个字符'), mobile],
  code: [
    required('请填写验证码'),
    between(6, 6, '验证码长度在 6 到 6 个字符'),
    matches(/^\d{6}$/, '输入正确格式的验证码'),
  ],
}
