import { profileOf } from '../account/profile.ts'
import { type Account, accounts, addAccount, perUser } from '../core/accounts.ts'
import { refuse } from '../core/call.ts'
import { later } from '../core/clock.ts'
import { extendMembership } from '../core/wallet.ts'
import { addRobot, write } from '../shell/chat.ts'
import { addNotice } from '../shell/notices.ts'
import { sendCounts } from '../shell/sockets.ts'

/** How a contact relates to the user: 1 possible recommender, 2 friend, 3 recommender, 4 private chat. */
export type Between = 1 | 2 | 3 | 4

/** A user's contacts by `UserId`, each with the user's remark. */
export const knownBy = perUser(() => new Map<number, { between: Between; note: string }>())

/** 1 for a friend and for the user himself, otherwise 0. */
export function friendState(me: Account, other: Account) {
  const between = knownBy(me).get(other.UserId)?.between
  return me === other || (between && between !== 4) ? 1 : 0
}

interface FriendRequest {
  from: Account
  Instructions: string
  note: string
  /** 1 waits for an answer, 2 accepted. */
  AddState: 1 | 2
}
export const requestsTo = perUser((): FriendRequest[] => [])

export const findPerson = (id: string) =>
  accounts.find(({ UserId, hasProfile }) => String(UserId) === id && hasProfile) ?? refuse('用户不存在')

export function meet(me: Account, other: Account, between: Between, note = '') {
  const known = knownBy(me).get(other.UserId)
  // a private chat with a friend doesn't end the friendship
  if (!known || between !== 4) knownBy(me).set(other.UserId, { between, note: note || (known?.note ?? '') })
}

/** Sends a friend request; false while an earlier one waits. */
export function askFriend(from: Account, to: Account, Instructions: string, note: string) {
  if (from === to) refuse('不能添加自己为好友')
  if (requestsTo(to).some(request => request.from === from && request.AddState === 1)) return false
  requestsTo(to).unshift({ from, Instructions, note, AddState: 1 })
  addNotice(to.UserId, 3, '新的朋友', `${from.UserName}请求添加您为好友。`)
  sendCounts()
  if (bots.includes(to)) later(4000, () => accept(to, from, ''))
  return true
}

export function accept(me: Account, from: Account, note: string) {
  const request = requestsTo(me).find(request => request.from === from) ?? refuse('该好友请求已失效')
  request.AddState = 2
  meet(me, from, 2, note)
  meet(from, me, 2, request.note)
  if (bots.includes(me)) write(me.UserSig, from.UserSig, '我通过了你的好友请求，现在可以聊天了')
}

/** The bots: accounts that accept friend requests and reply to messages. Recommenders have a level. */
const rows: [name: string, sex: number, picture: string, reply: string, about: string, level?: string][] = [
  [
    '林晓晓',
    1,
    '',
    '哈哈，好呀，周末见！',
    '周末骑行爱好者，带你发现深圳的海边小路和街角小店。想一起骑的朋友，留言告诉我你从哪里出发，我来排路线。',
  ],
  ['陈师傅', 0, '', '收到，电池给您留着，到店报手机号就行。', '修车二十年，电动车有问题找我。'],
  ['苏念', 1, 'cat-face+cherry-blossom', '喵～看到啦，晚点回你。', '养了两只猫，偶尔画画。'],
  ['周大海', 0, '', '行，回头我把清单发你。', '跑步、咖啡、好物分享。', '绿钻店长'],
  ['欧阳静', 1, '', '好的，谢谢你告诉我！', '记录每一顿好饭。'],
  ['Kevin', 0, '', 'OK，没问题。', '产品经理，正在学做饭。'],
  ['安然', 1, '', '嗯嗯，我也这么想。', '在阳台种了一院子的花。'],
  ['何老师', 0, 'books+teacup-without-handle', '好，我记下了。', '教语文，也教孩子们骑车。', '黄钻店员'],
  ['许一诺', 1, '', '哇，真的吗？', '想把城里的面包店都吃一遍。'],
  ['孟凡', 0, '', '没问题，包在我身上。', '周三打羽毛球，缺人喊我。'],
  ['林子墨', 0, '', '好的，晚上再聊。', '拍照，偶尔写字。'],
]
export const bots = rows.map(([UserName, UserSex, picture, reply, about, level], index) => {
  const UserPicture = picture && `/img/${picture}.svg`
  const account = addAccount(`138000000${10 + index}`, { UserName, UserSex, UserPicture, hasProfile: true })
  Object.assign(profileOf(account), { PersonalProfile: about, PartnerLevel: level ?? '' })
  if (level) extendMembership(account, 365)
  addRobot(account.UserSig, () => reply)
  return account
})

/** The first bot sends every new user a friend request. */
export function welcome(newcomer: Account) {
  later(20000, () => askFriend(bots[0], newcomer, '我是林晓晓，在附近骑行群看到你', ''))
}
