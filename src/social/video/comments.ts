import { reactive } from 'vue'
import { complete, listOf } from '@/shell/api/answer'
import { granted, once } from '@/shell/api/once'
import type { Page as ListPage } from '@/shell/api/pagedList'
import { $request } from '@/shell/api/request'
import type { ShortVideo } from './shortVideo'

/** Something said under a video, to everybody or as an answer. */
export interface VideoReply {
  CommentId: string | number
  /** Missing where a server names nobody. */
  UserId?: string | number
  UserName: string
  UserPicture: string
  CommentText: string
  /** MM-DD hh:mm:ss, and the same with the year. */
  Time: string
  CreationTime: string
  /** Who said it has filmed the video. */
  IsAuthor: boolean
  /** The person himself said it. */
  Oneself: boolean
  /** It can be answered. */
  IsAuthorOperation: boolean
  /** The comment under which an answer stands. */
  Reply?: string | number
  /** Whose answer it answers, or ''. */
  ReplyUserName: string
}
export interface VideoComment extends VideoReply {
  ReplyList: VideoReply[]
}

const readReply = <Row extends VideoReply>(reply: Row) =>
  complete(reply, { texts: ['UserName', 'CommentText', 'Time', 'CreationTime', 'ReplyUserName'] })
/** Answers are added to it. */
export const readComment = (comment: VideoComment): VideoComment =>
  reactive({ ...readReply(comment), ReplyList: listOf<VideoReply>(comment.ReplyList).map(readReply) })

export const askForComments = (videoId: ShortVideo['VideoId'], page: ListPage) =>
  $request<{ List: VideoComment[]; TotalCount: number } | null>({
    url: 'Video/SelectVideoComment',
    method: 'POST',
    data: { videoId, ...page },
    showLoading: false,
  })

/** Says something under a video; `answered` is what it answers. */
export const addComment = (videoId: ShortVideo['VideoId'], commentText: string, answered?: VideoReply) =>
  once<Pick<VideoReply, 'CommentId'>>(
    {
      url: 'Video/CommentVideo',
      data: {
        commentText,
        videoId,
        commentId: answered ? (answered.Reply ?? answered.CommentId) : '',
        replyUserId: answered ? answered.Reply && answered.UserId : '',
      },
      showLoading: false,
    },
    {
      async added(isNew) {
        const { List } = granted(await askForComments(videoId, { pageIndex: 1, pageSize: 100 })) ?? {}
        const all = listOf<VideoComment>(List).flatMap(comment => [comment, ...listOf<VideoReply>(comment.ReplyList)])
        return all.find(
          ({ Oneself, CommentText, CommentId }) =>
            Oneself && CommentText?.trim() === commentText.trim() && isNew(CommentId),
        )
      },
    },
  )

/** Takes back what he has said himself. */
export const deleteComment = ({ CommentId: commentId }: VideoReply) =>
  $request({ url: 'Video/DelComment', method: 'POST', data: { commentId } })
