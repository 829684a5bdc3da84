import { storage } from '@/platform/storage'
import { call } from '@/shell/api/call'
import { callOnce } from '@/shell/api/once'
import type { Paging } from '@/shell/api/pagedList'
import { flag, id, list, number, optional, paged, type Read, record, text, whole } from '@/shell/api/record'
import { personal } from '@/shell/store/personal'

/** A short video in a list. */
export const ShortVideo = record({
  VideoId: id,
  VideoUrl: text,
  VideoMsg: text,
  UserId: id,
  UserName: text,
  PortraitImageUrl: text,
  /** Whether the user follows its author, is its author, and likes it. */
  FocusState: flag,
  Oneself: flag,
  GiveLike: flag,
  PraiseNumber: number,
  CommentNumber: number,
  /** 1 with linked goods. */
  Identity: number,
  /** The linked shop (type 1) or set meal (type 2), and its name. */
  AssociatedId: id,
  AssociatedType: number,
  Logo: text,
  /** 1 for a recommendation. */
  IsRecommend: number,
  /** See `Review`. */
  AuditStatus: number,
  AuditRemark: text,
  /** 1 when it was taken down, and the reason. Only lists of one user's videos have them. */
  ShopState: number,
  Instructions: text,
})
export type ShortVideo = Read<typeof ShortVideo>

/** The buttons on a video. */
export type VideoAction = 'place' | 'author' | 'follow' | 'like' | 'comments' | 'goods' | 'delete' | 'publish'

/** The states of the review. */
export const Review = { WAITING: 0, PASSED: 1, REFUSED: 2, TAKEN_DOWN: 4 } as const

/** A product that is linked to a video. Money is in yuan. */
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

// ---- state shared between pages ----

/** Set after changes to videos or follows, to make the feed reload when it is shown next. */
export const isFeedOutdated = personal(() => false)
/** Makes the pages of users under this one reload when they are shown next. */
export const outdateHomes = () => storage.set('isVideo', 1)
/** The list of the player: 1 a user's own videos, 2 those that he likes. */
export const playedList = personal<1 | 2 | undefined>(() => undefined)

// ---- calls ----

const ask = (action: string, data: object, showLoading = false) => call(`Video/${action}`, data, { showLoading })

/** The feed: videos of followed users, or recommendations. */
export const askForFeed = (page: Paging, IsFocus: boolean) =>
  ask('GetVideoList', { IsFocus, videoId: '', ...page }).then(paged(ShortVideo))

interface Wanted {
  /** Liked videos instead of own ones, '' for either. */
  isLike: boolean | ''
  /** Limits the list to one video. */
  videoId?: string | number
  /** By default the signed-in user. */
  userId?: string | number
}
export const askForVideos = (page: Paging, wanted: Wanted) =>
  ask('GetPersonalVideoList', { ...wanted, ...page }).then(paged(ShortVideo))

/** Reports the watched videos. False when that failed. */
export const reportWatched = (videoId: ShortVideo['VideoId'][]) =>
  ask('AddVideoWatchRecord', { videoId }).then(
    () => true,
    () => false,
  )

/** Likes or unlikes a video. */
export async function toggleLike(video: ShortVideo) {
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

const Answer = record({ List: optional(list(whole)) })
export function deleteVideo({ VideoId: videoId }: ShortVideo) {
  const wanted = { isLike: false, videoId, pageIndex: 1, pageSize: 1 }
  const changed = async () => Answer(await ask('GetPersonalVideoList', wanted))?.List?.length === 0
  return callOnce('Video/DelVideo', { videoId }, { changed })
}

export const askForGoods = ({ VideoId: videoId }: ShortVideo) =>
  ask('SelectVideoProduct', { videoId }).then(list(ShownGoods))

/** Removes a linked product from a video. */
export const unlinkGoods = ({ VideoId: videoId }: ShortVideo, { ProductId: productId }: ShownGoods) =>
  ask('DelVideoProduct', { videoId, productId }, true)
