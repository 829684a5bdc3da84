import { randomInt } from 'node:crypto'
import { type Call, refuse } from './call.ts'

interface Code {
  code: string
  until: number
  tries: number
}
const codes = new Map<string, Code>()
const key = (phone: string, type: number) => `${phone}/${type}`

/** Sends a code for one purpose to a phone; the browser shows the message as a phone would. */
export function sendCode(call: Call, phone: string, type: number) {
  const code = String(randomInt(100000, 1000000))
  codes.set(key(phone, type), { code, until: Date.now() + 10 * 60000, tries: 5 })
  call.textMessage = `【朔贝乐】验证码 ${code}，10分钟内有效，请勿告诉他人。`
  console.log(`短信 → ${phone}: ${call.textMessage}`)
}

/** Refuses a wrong code. A code serves once, unless the same one is to be sent again. */
export function checkCode(phone: string, type: number, given: string, keep = false) {
  const sent = codes.get(key(phone, type))
  if (!sent || sent.until < Date.now() || sent.tries < 1) refuse('验证码已失效，请重新获取')
  if (sent.code !== given) {
    sent.tries--
    refuse('验证码错误')
  }
  if (!keep) codes.delete(key(phone, type))
}
