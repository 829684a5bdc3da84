import { number, type Read, record, text } from '@/shell/api/record'
import { paths } from '@/shell/page/paths'

export const Task = record({
  TaskIcon: text,
  TaskName: text,
  TaskDescription: text,
  /** How often it counts, 0 without limit. */
  TaskQuantity: number,
  CompleteQuantity: number,
  ButtonText: text,
})
export type Task = Read<typeof Task>

export const progressOf = ({ TaskQuantity, CompleteQuantity }: Task) =>
  TaskQuantity > 0 ? `${CompleteQuantity}/${TaskQuantity}` : '无上限'
export const isOpen = ({ TaskQuantity, CompleteQuantity }: Task) =>
  TaskQuantity === 0 || (TaskQuantity > 0 && CompleteQuantity < TaskQuantity)

const circle = 'communityPage/publish/circle'
/** The tab with the short videos. */
export const VIDEOS = 'pages/vertical-swiper/vertical-swiper'

/** Where each task is done, by its name. */
export const places: Record<string, string | undefined> = {
  逛商城: `${paths.goodsList}?type=isTask`,
  发布圈子: 'communityPage/publish/publish',
  发布视界视频: VIDEOS,
  圈子点赞: circle,
  视界点赞: VIDEOS,
  圈子评论: circle,
  视界评论: VIDEOS,
  分享商品: paths.goodsList,
  评价已购商品: paths.orders,
  购买商品: paths.goodsList,
  邀请商家入驻: 'shopPage/homechildren/inviteenter',
}

/** What the user's poster invites to, for the tasks that are done with it. */
export const invitations: Record<string, number | undefined> = { 邀请推荐官加盟: 1, 邀请会员卡: 2, 邀请充值卡: 3 }
