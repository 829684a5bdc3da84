import QRCode from 'qrcode'
import { isMobile, isPlainText } from '../../src/shell/text/checks.ts'
import { type Account, accountByPhone, accounts, perUser } from '../core/accounts.ts'
import { type Controller, refuse, signedIn, type SignedInCall } from '../core/call.ts'
import { checkCode } from '../core/codes.ts'
import { extendMembership } from '../core/wallet.ts'
import { addNotice } from '../shell/notices.ts'
import { sendCounts } from '../shell/sockets.ts'

/** The page that the code on each kind of poster opens. */
const posters = [
  { InviteCodeType: 1, page: 'navPage/partner/dredge', Remark: '邀请好友加盟推荐官' },
  { InviteCodeType: 2, page: 'shopPage/order/membercard', Remark: '邀请好友开通会员卡' },
  { InviteCodeType: 3, page: 'shopPage/order/refillcard', Remark: '邀请好友购买充值卡' },
]
/** Scanners take everything after "PUserID=" for the id, so it stands last. */
const linkTo = ({ origin, user }: SignedInCall, page: string, query = {}) =>
  `${origin}/#/${page}?${new URLSearchParams({ ...query, PUserID: String(user.UserId) })}`

/** The `inviteCodeType` for people without the app, and the type of the SMS codes for its form. */
const NEW_USER = 4
const INVITEE = 6

/** The phone numbers of the new users who have accepted a user's invitation. */
const guests = perUser(() => new Set<string>())

/** The days of membership that an inviter gets. */
const steps = [
  { InviteUsers: 3, GiveMemberDay: 3 },
  { InviteUsers: 5, GiveMemberDay: 5 },
  { InviteUsers: 10, GiveMemberDay: 10 },
]
const rules = [
  '1. 分享二维码或链接给好友，好友填写手机号即为邀请成功。',
  '2. 每位新用户只能接受一次邀请，已注册的用户不计入邀请人数。',
  '3. 邀请满3人、5人、10人，分别获得3天、5天、10天VIP体验。',
].join('\n')

/** Counts a new user for his inviter. A repeated request counts once. */
function accept(inviterId: string, phone: string) {
  const inviter = accounts.find(({ UserId }) => String(UserId) === inviterId) ?? refuse('邀请链接已失效')
  if (guests(inviter).has(phone)) return
  if (accountByPhone(phone)?.hasProfile || accounts.some(other => guests(other).has(phone)))
    refuse('该手机号已是朔贝乐用户，或已接受过邀请')
  guests(inviter).add(phone)
  const reached = steps.find(({ InviteUsers }) => InviteUsers === guests(inviter).size)
  if (!reached) return
  const { InviteUsers, GiveMemberDay } = reached
  extendMembership(inviter, GiveMemberDay)
  addNotice(inviter.UserId, 0, '邀请好礼', `您已成功邀请${InviteUsers}位好友，${GiveMemberDay}天VIP体验已到账。`)
  sendCounts()
}

/** Some friends have accepted already. */
export function seedInvitations(account: Account) {
  for (const phone of ['13800000021', '13800000022', '13800000023']) accept(String(account.UserId), phone)
}

export const invitations: Controller = {
  'InviteCode/GetInviteCodeUserInfo': signedIn(({ user }) => ({
    UserPicture: user.UserPicture,
    UserName: user.UserName,
    UserPhone: user.UserPhone,
    inviteCodeResultlist: posters.map(({ InviteCodeType, Remark }) => ({ InviteCodeType, Remark, ImagePath: '' })),
  })),
  'InviteCode/GetInviteCode': signedIn(call => {
    const poster = posters.find(({ InviteCodeType }) => InviteCodeType === call.number('inviteCodeType'))
    if (!poster) refuse('没有这种邀请码')
    return QRCode.toDataURL(linkTo(call, poster.page, { scanFrom: '1' }), { margin: 1, width: 600 })
  }),
  'InviteCode/GetInviteUrl': signedIn(call => {
    if (call.number('inviteCodeType') !== NEW_USER) refuse('没有这种邀请链接')
    return { CodeUrl: linkTo(call, 'navPage/codePage/download') }
  }),
  'InviteUsersGiveMember/GetInviteUsersGiveMember': signedIn(({ user }) => ({
    InviteUsersRewardRules: rules,
    inviteUsersGiveMemberResult: steps,
    InvitedUsers: guests(user).size,
  })),

  'InviteUser/Invite'(call) {
    const phone = call.text('InvitePhone')
    const name = call.text('InviteName')
    if (name.length < 2 || name.length > 14 || !isPlainText(name)) refuse('请输入正确的昵称')
    // after a lost response the same request is sent again
    checkCode(phone, INVITEE, call.text('PhoneCode'), true)
    accept(call.text('InviteCode'), phone)
  },
  'InviteUsersGiveMember/InviteUsersBindPhone'(call) {
    const phone = call.text('phone')
    if (!isMobile(phone)) refuse('请输入正确的手机号')
    accept(call.text('pUserID'), phone)
    call.message = '领取成功，下载朔贝乐APP即可使用'
  },
}
