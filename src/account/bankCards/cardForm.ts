import { between, matches, required } from '@/shell/text/checks'

export const cardTypes = [
  { backtype: 0, backtitle: '借记卡' },
  { backtype: 1, backtitle: '信用卡' },
]

export const cardFields = {
  accountName: [
    required('请输入开户姓名'),
    between(2, 6, '姓名长度在 2 到 6 个字符'),
    matches(/^[A-Za-z\u4e00-\u9fa5]+$/, '请输入正确的开户姓名'),
  ],
  backName: [required('请选择开户银行')],
  bankCardNumber: [required('请输入银行卡号'), between(15, 19, '银行卡号长度在 15 到 19 个字符')],
  bankCardType: [required('请选择开户类型')],
  mobile: [
    required('请输入手机号'),
    between(11, 11, '手机号长度11 个字符'),
    // banks accept fewer numbers than the rest of the app
    matches(/^1(3\d|4[57]|5[0-35-9]|66|7[3678]|8\d)\d{8}$/, '输入正确格式的手机号'),
  ],
  branchName: [
    required('请输入开户支行'),
    matches(/^[\u4e00-\u9fa5]+$/, '开户支行只能输入中文'),
    between(2, 50, '开户支行长度在 2 到 50 个字符'),
  ],
}
