/*
 * Answers the calls about short videos, from the feed and personal lists to likes, linked goods
 * and comments, and gives the admin page its review actions. Handlers find the shared Video
 * objects and change them in place, so a like or a verdict shows in the next list. Lists of videos
 * and comments go through pageOf, which cuts the page first and then writes its rows for the
 * caller. New comments and replies are also handed to replyToVideoComment, which may schedule a
 * bot's answer.
 */
import { addAdminGroup } from '../core/admin.ts'
import { type Call, type Controller, paged, refuse, signedIn } from '../core/call.ts'
import { stamp } from '../core/clock.ts'
import { didTask } from '../core/tasks.ts'
import { goodsRow } from '../mall/catalogue.ts'
import { productById } from '../mall/meals.ts'
import { bots, findPerson } from './people.ts'
import { remove } from './postModel.ts'
import {
  addComment,
  addReply,
  Audit,
  findVideo,
  followedBy,
  isPublic,
  likedBy,
  recommendedTo,
  theVideo,
  type Video,
  type VideoComment,
  type VideoReply,
  videos,
  videosOf,
  watched,
} from './videoModel.ts'
import { replyToVideoComment } from './videoSeed.ts'

/** A row of a video list, as the caller may see it. */
const videoFor =
  ({ user, origin }: Call) =>
  (video: Video) => {
    // The same remark serves two fields: AuditRemark carries it in any state, Instructions only
    // for a video that was taken down.
    const { author, place, audit, remark } = video
    const isDown = audit === Audit.TAKEN_DOWN
    return {
      VideoId: video.VideoId,
      VideoUrl: new URL(video.file, origin).href,
      VideoMsg: video.text,
      UserId: author.UserId,
      UserName: author.UserName,
      PortraitImageUrl: author.UserPicture,
      FocusState: user && followedBy(user).has(author) ? 1 : 0,
      Oneself: author === user ? 1 : 0,
      GiveLike: user && video.likers.has(user) ? 1 : 0,
      PraiseNumber: video.likes + video.likers.size,
      CommentNumber: video.comments.length,
      Identity: video.products.some(productById) ? 1 : 0,
      AssociatedId: place?.id ?? '',
      AssociatedType: place?.type ?? 0,
      Logo: place?.name ?? '',
      AuditStatus: audit,
      AuditRemark: remark,
      ShopState: isDown ? 1 : 0,
      Instructions: isDown ? remark : '',
    }
  }

/**
 * Time is CreationTime without the year: slicing off the five characters of 'YYYY-' leaves the
 * month first. Accounts are compared as objects, so Oneself is false for a caller who isn't signed
 * in.
 */
const replyFor =
  ({ user }: Call, video: Video) =>
  ({ CommentId, author, text, time }: VideoReply) => ({
    CommentId,
    UserId: author.UserId,
    UserName: author.UserName,
    UserPicture: author.UserPicture,
    CommentText: text,
    Time: stamp(time).slice('YYYY-'.length),
    CreationTime: stamp(time),
    IsAuthor: author === video.author,
    Oneself: author === user,
    IsAuthorOperation: author !== user,
  })

/**
 * A comment is written as a reply first, then gets its own replies. Reply holds the id of the
 * comment above, and ReplyUserName stays '' when the reply answers that comment itself.
 */
const commentFor = (call: Call, video: Video) => (comment: VideoComment) => ({
  ...replyFor(call, video)(comment),
  ReplyList: comment.replies.map(reply => ({
    ...replyFor(call, video)(reply),
    Reply: comment.CommentId,
    ReplyUserName: reply.answered?.UserName ?? '',
  })),
})

/** One page of a list, as the caller may see it. */
function pageOf<Row>(rows: Row[], call: Call, write: (row: Row) => object) {
  // TotalCount is that of the whole list, not of the page.
  const { List, TotalCount } = paged(rows, call)
  return { List: List.map(write), TotalCount }
}

/** The videos of one user. Only their author sees those that aren't public. */
function personal(call: Call) {
  const id = call.text('videoId')
  // Also applies to liked videos, so a liked video disappears from the list when it is taken down,
  // except for its author.
  const isSeen = (video: Video) => isPublic(video) || video.author === call.user
  // An unknown or hidden id gives an empty list instead of a refusal.
  if (id) return [findVideo(id)].filter(video => video !== undefined).filter(isSeen)
  // A userId asks for that person's videos; without one the caller means himself and has to be
  // signed in.
  const owner = call.text('userId') ? findPerson(call.text('userId')) : (call.user ?? refuse('请先登录', 401))
  return (call.flag('isLike') ? likedBy(owner) : videosOf(owner)).filter(isSeen)
}

const MOST_LETTERS = 100

export const shortVideos: Controller = {
  'Video/GetVideoList'(call) {
    const { user } = call
    // Asking for page 1 counts as a reload, on which recommendedTo sorts the feed anew. Later
    // pages read the stored order, so videos watched between two pages don't shift the rows. A
    // signed-in user who has never asked for page 1 gets an empty feed.
    const isReload = call.number('pageIndex', 1) === 1
    const followed = videos.filter(video => isPublic(video) && !!user && followedBy(user).has(video.author))
    const rows = call.flag('IsFocus') ? followed : recommendedTo(user, isReload)
    const IsRecommend = call.flag('IsFocus') ? 0 : 1
    return pageOf(rows, call, video => ({ ...videoFor(call)(video), IsRecommend }))
  },
  'Video/GetPersonalVideoList': call => pageOf(personal(call), call, videoFor(call)),
  'Video/AddVideoWatchRecord'(call) {
    if (call.user) watched(call.user, call.list('videoId'))
  },

  'Video/LikeVideo': signedIn(call => {
    const { VideoId, likers } = theVideo(call.text('videoId'))
    // likers is a set, so a second like changes nothing in the count.
    likers.add(call.user)
    didTask(call.user, '视界点赞', VideoId)
  }),
  'Video/DelLikeVideo': signedIn(call => void theVideo(call.text('videoId')).likers.delete(call.user)),
  'Video/DelVideo': signedIn(call => {
    const video = theVideo(call.text('videoId'))
    if (video.author !== call.user) refuse('只能删除自己的视频')
    // A stored feed order can still hold the video; recommendedTo leaves out what is no longer in
    // videos.
    remove(videos, video)
  }),

  'Video/SelectVideoProduct': call =>
    theVideo(call.text('videoId')).products.flatMap(id => {
      // Goods that can't be found are left out, while their ids stay with the video.
      const product = productById(id)
      return product ? { ...goodsRow(product), ProductDescribe: product.ProductDescribe } : []
    }),
  'Video/DelVideoProduct': signedIn(call => {
    const video = theVideo(call.text('videoId'))
    if (video.author !== call.user) refuse('只能修改自己的视频')
    video.products = video.products.filter(id => id !== call.text('productId'))
  }),

  'Video/SelectVideoComment'(call) {
    const video = theVideo(call.text('videoId'))
    return pageOf(video.comments, call, commentFor(call, video))
  },
  'Video/CommentVideo': signedIn(call => {
    const video = theVideo(call.text('videoId'))
    const text = call.text('commentText')
    if (!text) refuse('请输入评论内容')
    // Counts code points, so an emoji made of two UTF-16 units is one letter here.
    if ([...text].length > MOST_LETTERS) refuse('评论内容过长')
    const id = call.text('commentId')
    if (!id) {
      const comment = addComment(video, call.user, text)
      // The comment is passed twice, as the thread and as the new words in it. Its author is then
      // the same on both sides, and the answer falls to the author of the video.
      replyToVideoComment(video, comment, comment)
      didTask(call.user, '视界评论', comment.CommentId)
      return { CommentId: comment.CommentId }
    }
    // Only ids of comments are found here. To answer a reply, the call names the comment above it
    // and gives the person in replyUserId.
    const comment = video.comments.find(({ CommentId }) => String(CommentId) === id) ?? refuse('该评论已删除')
    const answered = call.text('replyUserId') ? findPerson(call.text('replyUserId')) : undefined
    const reply = addReply(comment, call.user, text, answered)
    replyToVideoComment(video, comment, reply)
    didTask(call.user, '视界评论', reply.CommentId)
    return { CommentId: reply.CommentId }
  }),
  'Video/DelComment': signedIn(call => {
    // Someone else's comment doesn't match either, so it gets the same refusal as one that is
    // gone.
    const isOwn = ({ CommentId, author }: VideoReply) =>
      String(CommentId) === call.text('commentId') && author === call.user
    // The call doesn't name the video, so all of them are searched, in each the comments first and
    // then their replies. Ids come from one counter, so a comment and a reply can't share one.
    // Removing a comment takes its replies with it.
    for (const { comments } of videos)
      for (const rows of [comments, ...comments.map(({ replies }) => replies)]) {
        const own = rows.find(isOwn)
        if (own) return remove(rows as VideoReply[], own)
      }
    refuse('该评论已删除')
  }),
}

/** What a reviewer can do with a video on the admin page. */
function reviewActs(video: Video): Record<string, () => void> {
  // Returns the action without running it. It writes the state and the remark together, so passing
  // a video also clears the reason of an earlier refusal.
  const judge =
    (audit: Video['audit'], remark = '') =>
    () =>
      void Object.assign(video, { audit, remark })
  // A public video can only be taken down. The others can be passed or refused, which lets a
  // taken-down video return.
  if (isPublic(video)) return { '下架（配乐未获授权）': judge(Audit.TAKEN_DOWN, '配乐未获授权') }
  return {
    通过: judge(Audit.PASSED),
    '不通过（画面看不清）': judge(Audit.REFUSED, '画面看不清'),
    '不通过，不写原因': judge(Audit.REFUSED),
  }
}

const states = {
  [Audit.WAITING]: '审核中',
  [Audit.PASSED]: '已通过',
  [Audit.REFUSED]: '未通过',
  [Audit.TAKEN_DOWN]: '已下架',
}
// The bots' videos are left out of the review.
addAdminGroup('短视频', () =>
  videos
    .filter(({ author }) => !bots.includes(author))
    .map(video => ({
      id: String(video.VideoId),
      text: `${video.author.UserName} · ${video.text || '没有文字'} · ${states[video.audit]}`,
      acts: reviewActs(video),
    })),
)
