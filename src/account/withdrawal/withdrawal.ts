import { between, matches, noSpecial, required } from '@/shell/text/checks'
import { cents } from '@/shell/text/money'

/** In whole yuan. */
export const LEAST = 10

/** The typed amount in whole yuan, rounded down; undefined when it isn't a number. */
export const wholeAmount = (typed: string) => (/^\d+(\.\d*)?$/.test(typed) ? Math.floor(Number(typed)) : undefined)

/** Why an amount can't be withdrawn, '' when it can. */
export function amountFault(amount: number | undefined, withdrawable: string | number): '' | 'low' | 'high' {
  if (!amount || amount < LEAST) return 'low'
  return cents(amount) > cents(withdrawable) ? 'high' : ''
}

const region = '([1-6][1-9]|50)'
const day = '(0[1-9]|1[0-2])([0-2][1-9]|10|20|30|31)'
/** 18 characters, or 15 digits on old cards. */
const idCard = new RegExp(`^(${region}\\d{4}(18|19|20)\\d{2}${day}\\d{3}[\\dX]|${region}\\d{4}\\d{2}${day}\\d{3})$`)

export const identityFields = {
  contractor: [required('请输入姓名'), between(2, 8, '姓名长度在 2 到 8 个字符'), noSpecial('姓名不能输入特殊字符')],
  idCardNO: [
    required('请输入身份证号'),
    between(15, 18, '身份证号长度在 15 到 18 个字符'),
    matches(idCard, '请输入正确格式的身份证号'),
  ],
}
