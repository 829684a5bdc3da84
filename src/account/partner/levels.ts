import { complete, listOf } from '@/shell/api/answer'
import { granted } from '@/shell/api/once'
import { $request } from '@/shell/api/request'

/** How the user has become a recommender, as `PartnerType` says it; 0 when he is none. */
const BY_TASKS = 1
export const BY_PAYING = 2

/** A level of recommenders with what the user has of it. The first one is everybody's, the last one the top. */
export interface Level {
  /** Names the level, for its tasks and for its purchase. */
  PartnerTaskID: string
  /** Such as V2, and the name that goes with it. */
  PartnerLevel: string
  PartnerLevelName: string
  /** What it costs to join at this level, in yuan. */
  PartnerFranchiseFee: number
  BackGroundImage: string
  LevelColorlight: string
  LevelColorDark: string
  /** The user is here. */
  IsItOpen: boolean
  /** 1 when the user may rise to it for free. */
  NoPartnerUpgradeState: number
  /** Names what the user has paid for it; its gift bag waits until it is collected. */
  PayPartnerID?: string | number | null
  IsReceivePartnerGift: boolean
  TaskIcon: string
  RechargeableCardTaskIcon: string
  MembershipCardTaskIcon: string
  ShopTaskIcon: string
}

export async function askForLevels() {
  const answer = await $request({ url: 'PartnerLevel/GetPartnerGoodsList', showLoading: false })
  return listOf<Level>(granted(answer)).map(level =>
    complete(level, {
      numbers: ['PartnerFranchiseFee', 'NoPartnerUpgradeState'],
      texts: ['PartnerTaskID', 'PartnerLevel', 'PartnerLevelName', 'LevelColorlight', 'LevelColorDark'],
    }),
  )
}

/** Where the user stands among the levels. */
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

/** The tasks of a level: how many of each there are, and how many are done. */
export interface Tasks {
  SharePartnerNum: number
  CurrentSharePartnerNum: number
  /** Stored-value cards. */
  SalesCard1: number
  CurrentSalesCard1: number
  /** Member cards. */
  SalesCard2: number
  CurrentSalesCard2: number
  InviteShopNum: number
  CurrentInviteShopNum: number
  PartnerTaskRule: string
}

export async function askForTasks(partnerTaskID: string) {
  const url = 'PartnerLevel/GetPartnerTaskInfo'
  const tasks = granted(
    await $request<Tasks | null>({ url, method: 'POST', data: { partnerTaskID }, showLoading: false }),
  )
  return (
    tasks &&
    complete(tasks, {
      numbers: [
        'SharePartnerNum',
        'CurrentSharePartnerNum',
        'SalesCard1',
        'CurrentSalesCard1',
        'SalesCard2',
        'CurrentSalesCard2',
        'InviteShopNum',
        'CurrentInviteShopNum',
      ],
    })
  )
}

/** The merchants whom somebody at the top may invite. */
export type Quota = Pick<Tasks, 'InviteShopNum' | 'CurrentInviteShopNum'>

export async function askForQuota() {
  const url = 'PartnerLevel/GetHighestPartnerInviteShopNum'
  const quota = granted(await $request<Quota | null>({ url, showLoading: false }))
  return quota && complete(quota, { numbers: ['InviteShopNum', 'CurrentInviteShopNum'] })
}
