import { number, optional, type Read, record, text } from '@/shell/api/record'
import { type Check, faultOf, hasEmoji, hasSpecialOrDash, matches, required } from '@/shell/text/checks'

/** The user's profile as others see it. */
export const UserProfile = record({
  UserName: text,
  /** The number by which others find him. */
  ShuoBeiNum: text,
  UserPicture: text,
  /** 0 man, 1 woman. */
  UserSex: optional(number),
  UserBirthday: text,
  /** Industry, occupation and income: their ids, joined by commas. */
  UserOccupation: text,
  /** The ids of his tags, joined by commas. */
  TagId: text,
  PersonalProfile: text,
})
export type UserProfile = Read<typeof UserProfile>

const plainName: Check = name => (hasSpecialOrDash(name) || hasEmoji(name) ? '昵称不能输入特殊字符或表情' : '')

/** Why a profile can't be saved, '' when it can. */
export const profileFault = (name: string, introduction: string, tags: number) =>
  faultOf(name.trim(), [required('请输入用户昵称'), plainName]) ||
  (hasEmoji(introduction) && '个人简介不能输入表情') ||
  (tags ? '' : '请选择标签')

const MOST_LINES = 8
/** An introduction cut to the lines that others see. */
export const firstLines = (text: string) => text.split('\n').slice(0, MOST_LINES).join('\n')

export const numberFault = matches(/^[a-z\d]{8,16}$/i, '朔贝号格式不合格')
