import type { PagedList } from '@/shell/api/pagedList'
import { flag, id, list, number, record, text, type Read } from '@/shell/api/record'
import { $dnsurl, pictureUrl } from '@/shell/settings'
import { posterOf } from '../playedVideo'

const neighbour = { UserId: id, UserName: text, UserPicture: text }
/** Somebody as posts name him. */
const Neighbour = record(neighbour)
export type Neighbour = Read<typeof Neighbour>

/** What somebody has told the people around him. */
export const Post = record({
  ...neighbour,
  Id: id,
  /** YYYY-MM-DD hh:mm:ss */
  CreationTime: text,
  DynamicText: text,
  /** 1 for a video, else pictures or nothing. */
  ResourceType: number,
  DynamicResourceUrls: list(text),
  /** The pictures again, small. */
  PreviewDynamicResourceUrls: list(text),
  VideoWide: number,
  VideoHeight: number,
  /** See `placeOf`. */
  DynamicAddres: text,
  Longitude: number,
  Latitude: number,
  IsLike: flag,
  LikenumInt: number,
  UserLikeList: list(Neighbour),
  TranspondNum: number,
  IsMy: flag,
})
export type Post = Read<typeof Post>

export const PostComment = record({
  ...neighbour,
  Id: id,
  Content: text,
  /** Whom it answers, '' when it is to the author. */
  ReplyUserName: text,
  CreationTimeFormat: text,
  IsMy: flag,
})
export type PostComment = Read<typeof PostComment>

/** What has a menu of its own. */
export type Menu = Post | PostComment

/** What a comment is written under. */
export interface Writing {
  post: Post
  answered?: PostComment
  /** The line of the post that stays in sight above the keyboard. */
  row: HTMLElement
  /** The comments of the post. */
  comments: PagedList<PostComment>
}

export const videoOf = ({ ResourceType, DynamicResourceUrls }: Post) =>
  ResourceType === 1 ? pictureUrl(DynamicResourceUrls[0]) : undefined

/** Between the address of a place and the words by which a post names it. */
export const PLACE_MARK = 'zxx'
export function placeOf({ DynamicAddres }: Post) {
  const [address, label = ''] = DynamicAddres.split(PLACE_MARK)
  return { address, label }
}

/** Where posts are listed decides what can be done with them. */
export interface Listing {
  /** Names lead to people's pages, and a tap on a comment answers it. */
  leadsOn: boolean
  shareTitle: string
  countsShares: boolean
  /** How much of a comment's time is shown. */
  timeLetters?: number
  /** The longest comment. */
  mostLetters?: number
  sendText: string
  /** While a comment is written nothing else can be touched, and sending closes the bar, whatever comes of it. */
  writesAlone: boolean
}
export const listings: Record<'circle' | 'person', Listing> = {
  /** Everybody's. */
  circle: {
    leadsOn: true,
    shareTitle: '社区新动态',
    countsShares: true,
    timeLetters: 10,
    mostLetters: 100,
    sendText: '评论',
    writesAlone: false,
  },
  /** One person's, on his own page. */
  person: {
    leadsOn: false,
    shareTitle: '主页动态',
    countsShares: false,
    sendText: '发送',
    writesAlone: true,
  },
}

/** The same post after somebody has liked it, or hasn't any more. */
export function liked({ UserLikeList, LikenumInt }: Post, IsLike: boolean, who: Neighbour) {
  const own = UserLikeList.findIndex(({ UserId }) => String(UserId) === String(who.UserId))
  return {
    IsLike,
    LikenumInt: LikenumInt + (IsLike ? 1 : -1),
    UserLikeList: IsLike ? [who, ...UserLikeList] : UserLikeList.filter((_, index) => index !== own),
  }
}

const MOST_LIKERS = 18
const FEW_LIKERS = 14
/** Who is shown of those who like a post. Many are folded, and counted beside a switch. */
export function likersShown(likers: Neighbour[], isUnfolded: boolean) {
  if (likers.length <= MOST_LIKERS) return { shown: likers, fold: '' }
  return isUnfolded ? { shown: likers, fold: '收起' } : { shown: likers.slice(0, FEW_LIKERS), fold: '展开' }
}

export const COMMENTS = 5
/** What the foot of the comments offers. `total` counts them all, `isAll` tells whether every one is on the screen. */
export function commentFold(total: number, shown: number, isAll: boolean) {
  if (!isAll) return total > COMMENTS ? '展开更多' : ''
  return shown > COMMENTS ? '收起评论' : ''
}

/** What others see of a post that is shared with them. */
export function shareContent(post: Post) {
  const video = videoOf(post)
  return {
    summary: `${post.UserName}发布了一条社区动态，邀请你来看~`,
    picture: (video ? posterOf(video) : pictureUrl(post.DynamicResourceUrls[0])) || `${$dnsurl}/static/logo.png`,
  }
}
