import type { PagedList } from '@/shell/api/pagedList'
import { flag, id, isSame, list, number, type Read, record, text } from '@/shell/api/record'
import { $dnsurl, pictureUrl } from '@/shell/settings'
import { posterOf } from '../playedVideo'

const userFields = { UserId: id, UserName: text, UserPicture: text }
/** A user as posts and comments name him. */
const PostUser = record(userFields)
type PostUser = Read<typeof PostUser>

/** A post of the community. */
export const Post = record({
  ...userFields,
  Id: id,
  /** YYYY-MM-DD hh:mm:ss */
  CreationTime: text,
  DynamicText: text,
  /** 1 for a video, else pictures or nothing. */
  ResourceType: number,
  DynamicResourceUrls: list(text),
  /** Thumbnails of the pictures. */
  PreviewDynamicResourceUrls: list(text),
  VideoWide: number,
  VideoHeight: number,
  /** See `placeOf`. */
  DynamicAddres: text,
  Longitude: number,
  Latitude: number,
  IsLike: flag,
  LikenumInt: number,
  UserLikeList: list(PostUser),
  TranspondNum: number,
  IsMy: flag,
})
export type Post = Read<typeof Post>

export const PostComment = record({
  ...userFields,
  Id: id,
  Content: text,
  /** The addressee of a reply, '' for a comment on the post itself. */
  ReplyUserName: text,
  CreationTimeFormat: text,
  IsMy: flag,
})
export type PostComment = Read<typeof PostComment>

/** Both have a menu. */
export type Menu = Post | PostComment

/** The target of a comment that is being written. */
export interface Writing {
  post: Post
  answered?: PostComment
  /** The element that has to stay visible above the keyboard. */
  row: HTMLElement
  /** The comments of the post. */
  comments: PagedList<PostComment>
}

export const videoOf = ({ ResourceType, DynamicResourceUrls }: Post) =>
  ResourceType === 1 ? pictureUrl(DynamicResourceUrls[0]) : undefined

/** Separates the address of a place from its name. */
export const PLACE_MARK = 'zxx'
export function placeOf({ DynamicAddres }: Post) {
  const [address, label = ''] = DynamicAddres.split(PLACE_MARK)
  return { address, label }
}

/** The options of a list of posts. */
export interface Listing {
  /** Names open the user's page, and a tap on a comment replies to it. */
  leadsOn: boolean
  shareTitle: string
  countsShares: boolean
  /** The number of characters of a comment's time that are shown. */
  timeLetters?: number
  /** The maximum length of a comment. */
  mostLetters?: number
  sendText: string
  /** The comment input is modal, and closes on sending even when that fails. */
  writesAlone: boolean
}
export const listings: Record<'circle' | 'person', Listing> = {
  /** The posts of all users. */
  circle: {
    leadsOn: true,
    shareTitle: '社区新动态',
    countsShares: true,
    timeLetters: 10,
    mostLetters: 100,
    sendText: '评论',
    writesAlone: false,
  },
  /** The posts on a user's page. */
  person: {
    leadsOn: false,
    shareTitle: '主页动态',
    countsShares: false,
    sendText: '发送',
    writesAlone: true,
  },
}

/** The changed fields of a post after `who` has liked or unliked it. */
export function liked({ UserLikeList, LikenumInt }: Post, IsLike: boolean, who: PostUser) {
  const own = UserLikeList.findIndex(({ UserId }) => isSame(UserId, who.UserId))
  return {
    IsLike,
    LikenumInt: LikenumInt + (IsLike ? 1 : -1),
    UserLikeList: IsLike ? [who, ...UserLikeList] : UserLikeList.filter((_, index) => index !== own),
  }
}

const MOST_LIKERS = 18
const FEW_LIKERS = 14
/** The likers to show, and the label of the switch that unfolds a long list. */
export function likersShown(likers: PostUser[], isUnfolded: boolean) {
  if (likers.length <= MOST_LIKERS) return { shown: likers, fold: '' }
  return isUnfolded ? { shown: likers, fold: '收起' } : { shown: likers.slice(0, FEW_LIKERS), fold: '展开' }
}

export const COMMENTS = 5
/** The label of the switch under the comments. `isAll`: every one of the `total` is shown. */
export function commentFold(total: number, shown: number, isAll: boolean) {
  if (!isAll) return total > COMMENTS ? '展开更多' : ''
  return shown > COMMENTS ? '收起评论' : ''
}

/** The preview of a shared post. */
export function shareContent(post: Post) {
  const video = videoOf(post)
  return {
    summary: `${post.UserName}发布了一条社区动态，邀请你来看~`,
    picture: (video ? posterOf(video) : pictureUrl(post.DynamicResourceUrls[0])) || `${$dnsurl}/static/logo.png`,
  }
}
