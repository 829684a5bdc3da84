import { reactive } from 'vue'
import { complete } from '@/shell/api/answer'
import { granted, once } from '@/shell/api/once'
import type { Page as ListPage } from '@/shell/api/pagedList'
import { $request } from '@/shell/api/request'
import { personal } from '@/shell/store/personal'

/** A short video, as every list of them has it. */
export interface ShortVideo {
  VideoId: string | number
  VideoUrl: string
  VideoMsg: string
  UserId: string | number
  UserName: string
  PortraitImageUrl: string
  /** The person follows its author, is its author, and likes it. */
  FocusState: boolean
  Oneself: boolean
  GiveLike: boolean
  PraiseNumber: number
  CommentNumber: number
  /** 1 when it shows goods. */
  Identity: number
  /** The shop (1) or the set meal (2) that it shows, and its name. */
  AssociatedId: string | number
  AssociatedType: number
  Logo: string
  /** 1 when the server has chosen it for the person. */
  IsRecommend: number
  /** See `Review`. */
  AuditStatus: number
  AuditRemark: string
}

/** How the review of a video went. */
export const Review = { WAITING: 0, PASSED: 1, REFUSED: 2, TAKEN_DOWN: 4 } as const

/** Flags come as numbers or as booleans. */
const isSet = (flag: unknown) => Number(flag) === 1

/** Rows of a list change as people like them. */
export const readVideo = (video: ShortVideo): ShortVideo =>
  reactive({
    ...complete(video, {
      numbers: ['PraiseNumber', 'CommentNumber', 'Identity', 'AssociatedType', 'IsRecommend', 'AuditStatus'],
      texts: ['VideoUrl', 'VideoMsg', 'UserName', 'Logo', 'AuditRemark'],
    }),
    FocusState: isSet(video.FocusState),
    Oneself: isSet(video.Oneself),
    GiveLike: isSet(video.GiveLike),
  })

/** One of the goods that a video shows. Money is in yuan. */
export interface ShownGoods {
  ProductId: string
  ProductName: string
  ProductDescribe: string
  ImagePath: string
  ActiveProductType: number
  ActivityPrice: number
  MemberPrice: number
  Price: number
}
export const readGoods = (goods: ShownGoods) =>
  complete(goods, { numbers: ['ActiveProductType'], texts: ['ProductName', 'ProductDescribe'] })

// ---- what pages leave for each other ----

/** Something has happened to a video, or to whom the person follows: the feed loads again when he returns to it. */
export const isFeedOutdated = personal(() => false)
/** Which list the player takes its video from: 1 somebody's own videos, 2 those that he likes. */
export const playedList = personal<1 | 2 | undefined>(() => undefined)

// ---- calls ----

const ask = <Data>(action: string, data: object, showLoading = false) =>
  $request<Data | null>({ url: `Video/${action}`, method: 'POST', data, showLoading })

interface Rows {
  List: ShortVideo[]
  TotalCount: number
}
/** The feed: videos of whom the person follows, or those chosen for him. */
export const askForFeed = (page: ListPage, IsFocus: boolean) =>
  ask<Rows>('GetVideoList', { IsFocus, videoId: '', ...page })

interface Wanted {
  /** Those that he likes, not his own. A text where nobody knows. */
  isLike: boolean | ''
  /** Only this one. */
  videoId?: string | number
  /** Whose; without it the person's. */
  userId?: string | number
}
export const askForVideos = (page: ListPage, wanted: Wanted) =>
  ask<Rows>('GetPersonalVideoList', { ...wanted, ...page })

/** Tells which videos he has watched. False when the server hasn't kept it. */
export const reportWatched = (videoId: ShortVideo['VideoId'][]) =>
  ask('AddVideoWatchRecord', { videoId }).then(
    ({ ErrorCode }) => ErrorCode === 200,
    () => false,
  )

/** Likes a video, or takes that back. False when the server doesn't take it. */
export async function turnLike(video: ShortVideo) {
  const GiveLike = !video.GiveLike
  const { ErrorCode } = await ask(GiveLike ? 'LikeVideo' : 'DelLikeVideo', { videoId: video.VideoId })
  if (ErrorCode !== 200) return false
  video.GiveLike = GiveLike
  video.PraiseNumber += GiveLike ? 1 : -1
  return true
}

/** Follows the author of a video. False when the server doesn't take it. */
export async function follow(video: ShortVideo) {
  const { ErrorCode } = await ask('AddFocus', { focusUserId: video.UserId })
  if (ErrorCode !== 200) return false
  video.FocusState = true
  return true
}

export const deleteVideo = ({ VideoId: videoId }: ShortVideo) =>
  once(
    { url: 'Video/DelVideo', data: { videoId } },
    {
      changed: async () =>
        !granted(await askForVideos({ pageIndex: 1, pageSize: 1 }, { isLike: '', videoId }))?.List?.length,
    },
  )

export const askForGoods = ({ VideoId: videoId }: ShortVideo) => ask<ShownGoods[]>('SelectVideoProduct', { videoId })

/** Takes one of the goods off a video. */
export const unlinkGoods = ({ VideoId: videoId }: ShortVideo, { ProductId: productId }: ShownGoods) =>
  ask('DelVideoProduct', { videoId, productId }, true)
