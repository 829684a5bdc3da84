import { areaList } from '@vant/area-data'
import { type Account, accounts, addUserFacts, perUser } from '../core/accounts.ts'
import { type Call, refuse, type SignedInCall } from '../core/call.ts'
import { now } from '../core/clock.ts'
import { didTask, type TaskName } from '../core/tasks.ts'
import { profileOf } from './profile.ts'

/** What counts for a recommender's tasks, by the `type` of the API. */
export const TaskKind = { RECOMMENDER: 1, STORED_VALUE_CARD: 2, MEMBER_CARD: 3, MERCHANT: 4 } as const
export type TaskKind = (typeof TaskKind)[keyof typeof TaskKind]

/** The levels from the first to the top. Somebody reaches the next one by the tasks of his own, in the order of `TaskKind`. */
export const levels = [
  { name: '推荐官', fee: 0, colors: ['#e3e7ed', '#5c6675'], tasks: [1, 2, 2, 2] },
  { name: '黄钻店员', fee: 399, colors: ['#ffedcc', '#9a6700'], tasks: [2, 5, 5, 2] },
  { name: '绿钻店长', fee: 1280, colors: ['#d3efdf', '#17814f'], tasks: [3, 8, 8, 4] },
  { name: '蓝钻掌柜', fee: 3680, colors: ['#d8e6ff', '#2b62c4'], tasks: [5, 10, 10, 4] },
  { name: '黑钻掌门', fee: 9800, colors: ['#eadfca', '#4a3a22'], tasks: [0, 0, 0, 0] },
]
export const TOP = levels.length - 1

/** `PartnerType`: how a user has become a recommender. */
export const BY_TASKS = 1
export const BY_PAYING = 2

interface Membership {
  PartnerType: 0 | typeof BY_TASKS | typeof BY_PAYING
  /** The code of his district. */
  area: string
}

/** The level is stored in the public profile. */
export const levelOf = (account: Account) =>
  Math.max(
    0,
    levels.findIndex(({ name }) => name === profileOf(account).PartnerLevel),
  )
export const membershipOf = perUser((account): Membership => ({
  PartnerType: levelOf(account) ? BY_PAYING : 0,
  area: '',
}))

interface DoneTask {
  kind: TaskKind
  /** The invited user or the buyer. */
  who: Account
  /** The level, the amount, the card or the shop. */
  what: string
  time: number
}
const doneTasks = perUser((): DoneTask[] => [])

export const tasksDoneBy = (account: Account, kind: TaskKind) =>
  doneTasks(account)
    .filter(task => task.kind === kind)
    .sort((one, other) => other.time - one.time)

/** How many of a level's tasks of one kind a user has done, and how many there are. */
export function progress(account: Account, level: number, kind: TaskKind) {
  const target = levels[level].tasks[kind - 1]
  return { target, done: Math.min(target, tasksDoneBy(account, kind).length) }
}
const hasDone = (account: Account, level: number) =>
  Object.values(TaskKind).every(kind => {
    const { target, done } = progress(account, level, kind)
    return done === target
  })

/** Upgrades a user as far as his tasks allow. For the first paid level and the top he has to choose a district himself. */
function reach(account: Account, level: number) {
  profileOf(account).PartnerLevel = levels[level].name
  if (level < TOP - 1 && hasDone(account, level)) reach(account, level + 1)
}

/** The level that a user can upgrade to by choosing a district, 0 for none. The top is only for those who have paid. */
export function freeLevel(account: Account) {
  const level = levelOf(account)
  const waits = level === 0 || (level === TOP - 1 && membershipOf(account).PartnerType === BY_PAYING)
  return waits && hasDone(account, level) ? level + 1 : 0
}

export function countTask(account: Account, kind: TaskKind, who: Account, what: string) {
  doneTasks(account).push({ kind, who, what, time: now() })
  if (levelOf(account)) reach(account, levelOf(account))
}

const inviterOf = (call: SignedInCall) =>
  accounts.find(({ UserId }) => UserId === call.number('pUserID') && UserId !== call.user.UserId)

const pointTasks: Record<TaskKind, TaskName> = {
  [TaskKind.RECOMMENDER]: '邀请推荐官加盟',
  [TaskKind.STORED_VALUE_CARD]: '邀请充值卡',
  [TaskKind.MEMBER_CARD]: '邀请会员卡',
  [TaskKind.MERCHANT]: '邀请商家入驻',
}
/** Counts for an inviter, who also gets points. */
export function countGuest(account: Account, kind: TaskKind, guest: Account, what: string) {
  countTask(account, kind, guest, what)
  didTask(account, pointTasks[kind], doneTasks(account).length)
}

/** A card counts for the inviter, or without one for the buyer. */
export function countCard(call: SignedInCall, kind: TaskKind, what: string) {
  const inviter = inviterOf(call)
  if (inviter) countGuest(inviter, kind, call.user, what)
  else countTask(call.user, kind, call.user, what)
}

/** Districts that have a recommender of the top level: there is one in each. */
const taken = new Set(['440304'])

export function checkArea(area: string, level: number) {
  if (!areaList.county_list[area]) refuse('请选择所在地区')
  if (level === TOP && taken.has(area)) refuse(`${areaList.county_list[area]}已有黑钻掌门，请选择其他地区`)
}
export const areaIn = (call: Call) => call.text('partnerJoiningArea')

export function join(account: Account, level: number, area: string, PartnerType: Membership['PartnerType']) {
  checkArea(area, level)
  if (level === TOP) taken.add(area)
  Object.assign(membershipOf(account), { area, PartnerType })
  reach(account, level)
}

export function countRecommender(call: SignedInCall) {
  const inviter = inviterOf(call)
  if (inviter) countGuest(inviter, TaskKind.RECOMMENDER, call.user, levels[levelOf(call.user)].name)
}

addUserFacts(account => {
  const { area } = membershipOf(account)
  const { province_list: provinces, city_list: cities, county_list: districts } = areaList
  const names = [provinces[`${area.slice(0, 2)}0000`], cities[`${area.slice(0, 4)}00`], districts[area]]
  return { PartnerJoiningAreas: area && [...new Set(names)].join('') }
})
