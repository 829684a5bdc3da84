import { call } from '@/shell/api/call'
import { callOnce } from '@/shell/api/once'
import type { Page as ListPage } from '@/shell/api/pagedList'
import { flag, id, list, number, paged, record, text, type Read } from '@/shell/api/record'
import { personal } from '@/shell/store/personal'

/** A short video, as every list of them has it. */
export const ShortVideo = record({
  VideoId: id,
  VideoUrl: text,
  VideoMsg: text,
  UserId: id,
  UserName: text,
  PortraitImageUrl: text,
  /** The person follows its author, is its author, and likes it. */
  FocusState: flag,
  Oneself: flag,
  GiveLike: flag,
  PraiseNumber: number,
  CommentNumber: number,
  /** 1 when it shows goods. */
  Identity: number,
  /** The shop (1) or the set meal (2) that it shows, and its name. */
  AssociatedId: id,
  AssociatedType: number,
  Logo: text,
  /** 1 when the server has chosen it for the person. */
  IsRecommend: number,
  /** See `Review`. */
  AuditStatus: number,
  AuditRemark: text,
  /** 1 when it was taken down, and why. Only lists of somebody's videos say so. */
  ShopState: number,
  Instructions: text,
})
export type ShortVideo = Read<typeof ShortVideo>

/** How the review of a video went. */
export const Review = { WAITING: 0, PASSED: 1, REFUSED: 2, TAKEN_DOWN: 4 } as const

/** One of the goods that a video shows. Money is in yuan. */
export const ShownGoods = record({
  ProductId: id,
  ProductName: text,
  ProductDescribe: text,
  ImagePath: text,
  ActiveProductType: number,
  ActivityPrice: number,
  MemberPrice: number,
  Price: number,
})
export type ShownGoods = Read<typeof ShownGoods>

// ---- what pages leave for each other ----

/** Something has happened to a video, or to whom the person follows: the feed loads again when he returns to it. */
export const isFeedOutdated = personal(() => false)
/** Which list the player takes its video from: 1 somebody's own videos, 2 those that he likes. */
export const playedList = personal<1 | 2 | undefined>(() => undefined)

// ---- calls ----

const ask = (action: string, data: object, showLoading = false) => call(`Video/${action}`, data, { showLoading })

/** The feed: videos of whom the person follows, or those chosen for him. */
export const askForFeed = (page: ListPage, IsFocus: boolean) =>
  ask('GetVideoList', { IsFocus, videoId: '', ...page }).then(paged(ShortVideo))

interface Wanted {
  /** Those that he likes, not his own. A text where nobody knows. */
  isLike: boolean | ''
  /** Only this one. */
  videoId?: string | number
  /** Whose; without it the person's. */
  userId?: string | number
}
export const askForVideos = (page: ListPage, wanted: Wanted) =>
  ask('GetPersonalVideoList', { ...wanted, ...page }).then(paged(ShortVideo))

/** Tells which videos he has watched. False when the server hasn't kept it. */
export const reportWatched = (videoId: ShortVideo['VideoId'][]) =>
  ask('AddVideoWatchRecord', { videoId }).then(
    () => true,
    () => false,
  )

/** Likes a video, or takes that back. */
export async function turnLike(video: ShortVideo) {
  const GiveLike = !video.GiveLike
  await ask(GiveLike ? 'LikeVideo' : 'DelLikeVideo', { videoId: video.VideoId })
  video.GiveLike = GiveLike
  video.PraiseNumber += GiveLike ? 1 : -1
}

/** Follows the author of a video. */
export async function follow(video: ShortVideo) {
  await ask('AddFocus', { focusUserId: video.UserId })
  video.FocusState = true
}

export const deleteVideo = ({ VideoId: videoId }: ShortVideo) =>
  callOnce(
    'Video/DelVideo',
    { videoId },
    { changed: async () => !(await askForVideos({ pageIndex: 1, pageSize: 1 }, { isLike: '', videoId })).List.length },
  )

export const askForGoods = ({ VideoId: videoId }: ShortVideo) =>
  ask('SelectVideoProduct', { videoId }).then(list(ShownGoods))

/** Takes one of the goods off a video. */
export const unlinkGoods = ({ VideoId: videoId }: ShortVideo, { ProductId: productId }: ShownGoods) =>
  ask('DelVideoProduct', { videoId, productId }, true)
