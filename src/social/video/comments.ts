import { call } from '@/shell/api/call'
import { callOnce } from '@/shell/api/once'
import type { Page as ListPage } from '@/shell/api/pagedList'
import { flag, id, list, optional, paged, record, text, type Read, type Reader } from '@/shell/api/record'
import type { ShortVideo } from './shortVideo'

/** A comment that stands by itself may name 0 as the one above it. */
const parent: Reader<string | number | undefined> = sent => (Number(sent) === 0 ? undefined : optional(id)(sent))

const reply = {
  CommentId: id,
  /** Missing where a server names nobody. */
  UserId: optional(id),
  UserName: text,
  UserPicture: text,
  CommentText: text,
  /** MM-DD hh:mm:ss, and the same with the year. */
  Time: text,
  CreationTime: text,
  /** Who said it has filmed the video. */
  IsAuthor: flag,
  /** The person himself said it. */
  Oneself: flag,
  /** It can be answered. */
  IsAuthorOperation: flag,
  /** The comment under which an answer stands. */
  Reply: parent,
  /** Whose answer it answers, or ''. */
  ReplyUserName: text,
}
/** Something said under a video, to everybody or as an answer. */
export const VideoReply = record(reply)
export type VideoReply = Read<typeof VideoReply>
export const VideoComment = record({ ...reply, ReplyList: list(VideoReply) })
export type VideoComment = Read<typeof VideoComment>

export const askForComments = (videoId: ShortVideo['VideoId'], page: ListPage) =>
  call('Video/SelectVideoComment', { videoId, ...page }, { showLoading: false }).then(paged(VideoComment))

/** Says something under a video; `answered` is what it answers. Brings the id of the comment. */
export const addComment = (videoId: ShortVideo['VideoId'], commentText: string, answered?: VideoReply) =>
  callOnce(
    'Video/CommentVideo',
    {
      commentText,
      videoId,
      commentId: answered ? (answered.Reply ?? answered.CommentId) : '',
      replyUserId: answered ? answered.Reply && answered.UserId : '',
    },
    {
      intent: [videoId, commentText.trim()],
      showLoading: false,
      async added(isNew) {
        const { List } = await askForComments(videoId, { pageIndex: 1, pageSize: 100 })
        return List.flatMap(comment => [comment, ...comment.ReplyList]).find(
          ({ Oneself, CommentText, CommentId }) =>
            Oneself && CommentText.trim() === commentText.trim() && isNew(CommentId),
        )
      },
      name: ({ CreationTime, CommentText }) => `${CreationTime} ${CommentText}`,
    },
  ).then(sent => VideoReply(sent)?.CommentId)

/** Takes back what he has said himself. */
export const deleteComment = ({ CommentId: commentId }: VideoReply) => call('Video/DelComment', { commentId })
