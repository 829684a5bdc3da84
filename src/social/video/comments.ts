import { call, quietCall } from '@/shell/api/call'
import { callOnce } from '@/shell/api/once'
import type { Paging } from '@/shell/api/pagedList'
import { flag, id, list, optional, paged, type Read, type Reader, record, text } from '@/shell/api/record'
import type { ShortVideo } from './shortVideo'

/** Top-level comments may have 0 as their parent. */
const parent: Reader<string | number | undefined> = sent => (Number(sent) === 0 ? undefined : optional(id)(sent))

const reply = {
  CommentId: id,
  /** Some servers leave it out. */
  UserId: optional(id),
  UserName: text,
  UserPicture: text,
  CommentText: text,
  /** MM-DD hh:mm:ss, and the same with the year. */
  Time: text,
  CreationTime: text,
  /** Its writer is the author of the video. */
  IsAuthor: flag,
  /** The user has written it. */
  Oneself: flag,
  /** The user can reply to it. */
  IsAuthorOperation: flag,
  /** The `CommentId` of the top-level comment of a reply. */
  Reply: parent,
  /** The addressee, when it answers another reply; else ''. */
  ReplyUserName: text,
}
/** A comment without its replies, or a reply. */
export const VideoReply = record(reply)
export type VideoReply = Read<typeof VideoReply>
export const VideoComment = record({ ...reply, ReplyList: list(VideoReply) })
export type VideoComment = Read<typeof VideoComment>

/** The feed and the player list comments in ways of their own. */
export interface CommentOptions {
  /** The page size. */
  size: number
  /** The list loads further pages, and a new comment is inserted at once; otherwise one page is all, and it reloads. */
  grows: boolean
  /** Own comments are deleted by a long press instead of a link. */
  deletesByPress: boolean
  timeOf: 'Time' | 'CreationTime'
  placeholder: string
  mostLetters: number
  tellsLimit: boolean
}
export const commentOptions: Record<'feed' | 'player', CommentOptions> = {
  feed: {
    size: 6,
    grows: true,
    deletesByPress: true,
    timeOf: 'Time',
    placeholder: '说点什么吧~',
    mostLetters: 100,
    tellsLimit: true,
  },
  player: {
    size: 100,
    grows: false,
    deletesByPress: false,
    timeOf: 'CreationTime',
    placeholder: '发条你想说的话~',
    mostLetters: 50,
    tellsLimit: false,
  },
}

export const askForComments = (videoId: ShortVideo['VideoId'], page: Paging) =>
  quietCall('Video/SelectVideoComment', { videoId, ...page }).then(paged(VideoComment))

const withReplies = (comments: VideoComment[]) => comments.flatMap(comment => [comment, ...comment.ReplyList])

/**
 * Comments on a video, or replies to `answered`. `known` are the comments on the screen: the user may have said the same
 * before. Returns the id of the new comment.
 */
export async function addComment(
  videoId: ShortVideo['VideoId'],
  commentText: string,
  known: VideoComment[],
  answered?: VideoReply,
) {
  const commentId = answered ? (answered.Reply ?? answered.CommentId) : ''
  const replyUserId = answered ? answered.Reply && answered.UserId : ''
  async function changed() {
    const { List } = await askForComments(videoId, { pageIndex: 1, pageSize: 6 })
    const old = withReplies(known).map(({ CommentId }) => CommentId)
    const isNew = ({ CommentId }: VideoReply) => !old.includes(CommentId)
    return withReplies(List).find(row => row.Oneself && row.CommentText === commentText && isNew(row))
  }
  const data = { commentText, videoId, commentId, replyUserId }
  // another one may be on its way
  const sent = await callOnce('Video/CommentVideo', data, { of: commentText, showLoading: false, changed })
  return VideoReply(sent)?.CommentId
}

/** Deletes one of the user's own comments. */
export const deleteComment = ({ CommentId: commentId }: VideoReply) => call('Video/DelComment', { commentId })
