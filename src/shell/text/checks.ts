/** A test of a typed text: '' when it passes, otherwise what to tell the user. */
export type Check = (value: string) => string

const test =
  (passes: (value: string) => boolean, message: string): Check =>
  value =>
    passes(value) ? '' : message

export const required = (message: string) => test(value => value.trim() !== '', message)
export const matches = (pattern: RegExp, message: string) => test(value => pattern.test(value), message)
export const between = (min: number, max: number, message: string) =>
  test(value => value.length >= min && value.length <= max, message)

/** What is wrong with a text, by the first test that fails. */
export const faultOf = (value: string, checks: Check[]) => checks.map(check => check(value)).find(Boolean) ?? ''

export const isMobile = (text: string) => /^1(3\d|4[014-9]|5[0-35-9]|6[25-7]|7[0-8]|8\d|9[0-35-9])\d{8}$/.test(text)
/** The rental side also takes numbers that no company has given out yet. */
export const isRiderPhone = (text: string) => /^1[3-9]\d{9}$/.test(text)

/** The unified code of a company with its alphabet of 31 signs, or the fifteen digits that licences had before it. */
export const isCreditCode = (text: string) =>
  /^([\dA-HJ-NPQRTUWXY]{2}\d{6}[\dA-HJ-NPQRTUWXY]{10}|[1-9]\d{14})$/.test(text)
/** The pass of people from Hong Kong, Macao and Taiwan. */
export const isPassNumber = (text: string) => /^[A-Z]\d{6,10}(\(\w\))?$/.test(text)

/** A mobile number without what may stand before it, such as 86; '' for anything else. */
export function mobileOf(digits: string) {
  const mobile = digits.replace(/^(0|86|17951)/, '')
  return isMobile(mobile) ? mobile : ''
}

export const phoneChecks = [
  required('请输入手机号'),
  between(11, 11, '手机号长度在11 个字符'),
  test(isMobile, '输入正确格式的手机号'),
]
export const codeChecks = [
  required('请填写验证码'),
  between(6, 6, '验证码长度在6 个字符'),
  matches(/^\d{6}$/, '输入正确格式的验证码'),
]

const special = /[`@#$"^&*|'[\]/￥…‘＠＆＊＃]/
const emoji =
  /[\ud83c-\ud83e][\udc00-\udfff]|[\d*#]\ufe0f\u20e3|[\d#]\u20e3|[\u203c-\u3299]\ufe0f|[\u2122-\u2b55\u303d\u3030\u00a9\u00ae]/

export const hasSpecial = (text: string) => special.test(text)
/** Profiles, fuel cards and the search for shops take no dash either. */
export const hasSpecialOrDash = (text: string) => hasSpecial(text) || text.includes('—')
export const hasEmoji = (text: string) => emoji.test(text)
export const noSpecial = (message: string) => test(value => !hasSpecial(value), message)

/** Names and search words that the server takes hold neither special characters nor emoji. */
export const isPlainText = (text: string) => !hasSpecial(text) && !hasEmoji(text)
export const plainText = (message: string) => test(isPlainText, message)

const links = ['http://', 'https://', 'www.', 'HTTP://', 'HTTPS://', 'WWW.']
/** What people write to each other leads to no web page. */
export const holdsLink = (typed: string) => links.some(link => typed.includes(link))
