import { quietCall } from '@/shell/api/call'
import { flag, id, list, number, type Read, record, text } from '@/shell/api/record'

/** `PartnerType`: how the user has become a recommender; 0 when he is none. */
const BY_TASKS = 1
export const BY_PAYING = 2

/** A level of recommenders, and how far the user is with it. Everybody has the first one. */
const Level = record({
  /** Identifies the level, for its tasks and its purchase. */
  PartnerTaskID: id,
  /** Such as V2. */
  PartnerLevel: text,
  PartnerLevelName: text,
  /** What it costs to join at this level, in yuan. */
  PartnerFranchiseFee: number,
  BackGroundImage: text,
  LevelColorlight: text,
  LevelColorDark: text,
  /** The user has this level. */
  IsItOpen: flag,
  /** 1 when the user can upgrade to it for free. */
  NoPartnerUpgradeState: number,
  /** The user's payment for it; its gift bag waits until it is collected. */
  PayPartnerID: id,
  IsReceivePartnerGift: flag,
  TaskIcon: text,
  RechargeableCardTaskIcon: text,
  MembershipCardTaskIcon: text,
  ShopTaskIcon: text,
})
export type Level = Read<typeof Level>

const ask = (action: string, data?: object) => quietCall(`PartnerLevel/${action}`, data)

export const askForLevels = () => ask('GetPartnerGoodsList').then(list(Level))

/** The index of the user's level. */
export const ownIndex = (levels: Level[]) =>
  Math.max(
    0,
    levels.findIndex(({ IsItOpen }) => IsItOpen),
  )

export type Action = 'upgrade' | 'collect' | 'buy'

/** What the user can do with a level now. */
export function actionFor(level: Level, index: number, partnerType: number): Action | undefined {
  if (level.NoPartnerUpgradeState === 1) return 'upgrade'
  if (level.PayPartnerID && !level.IsReceivePartnerGift) return 'collect'
  if (partnerType !== BY_PAYING && index > 0) return 'buy'
}

/** Tasks lead to the next level. At the top there are merchants to invite, and to the top only paying leads some. */
export function taskKind(shown: number, count: number, partnerType: number) {
  if (partnerType === BY_TASKS && shown === count - 2) return
  return shown === count - 1 ? 'merchants' : 'growth'
}

/** What is left to say to somebody who has come so far. */
export function wordFor(own: number, count: number, partnerType: number) {
  if (partnerType === BY_PAYING && own === count - 1) return '您已是最高等级'
  if (partnerType === BY_TASKS && own === count - 2) return '仅能通过加盟升级到黑钻掌门'
  return ''
}

/** How many merchants somebody may invite, and how many have come. */
const quota = { InviteShopNum: number, CurrentInviteShopNum: number }
const Quota = record(quota)
export type Quota = Read<typeof Quota>

/** The tasks of a level: how many of each there are, and how many are done. */
const Tasks = record({
  ...quota,
  SharePartnerNum: number,
  CurrentSharePartnerNum: number,
  /** Stored-value cards. */
  SalesCard1: number,
  CurrentSalesCard1: number,
  /** Member cards. */
  SalesCard2: number,
  CurrentSalesCard2: number,
  PartnerTaskRule: text,
})
export type Tasks = Read<typeof Tasks>

export const askForTasks = (partnerTaskID: Level['PartnerTaskID']) =>
  ask('GetPartnerTaskInfo', { partnerTaskID }).then(Tasks)

/** The quota of somebody at the top level. */
export const askForQuota = () => ask('GetHighestPartnerInviteShopNum').then(Quota)
