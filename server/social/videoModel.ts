import { type Account, accounts, perUser } from '../core/accounts.ts'
import { refuse } from '../core/call.ts'
import { now } from '../core/clock.ts'

export interface VideoReply {
  CommentId: number
  author: Account
  text: string
  /** The author of the reply that it answers; undefined when it answers the comment itself. */
  answered?: Account
  time: number
}
export interface VideoComment extends VideoReply {
  /** The newest first, like the comments. */
  replies: VideoReply[]
}

/** The review of a video. Only those that passed are public. */
export const Audit = { WAITING: 0, PASSED: 1, REFUSED: 2, TAKEN_DOWN: 4 } as const

export interface Video {
  VideoId: number
  author: Account
  time: number
  text: string
  /** The full address of its file, or a path on this server. */
  file: string
  audit: (typeof Audit)[keyof typeof Audit]
  /** Why it was refused or taken down, or ''. */
  remark: string
  /** Ids of the linked goods. */
  products: string[]
  /** The linked shop (1) or set meal (2). */
  place?: { type: 1 | 2; id: string; name: string }
  likers: Set<Account>
  /** Likes of users without an account here. */
  likes: number
  comments: VideoComment[]
}

/** The newest first. */
export const videos: Video[] = []

let lastId = 7000
export function addVideo(video: Partial<Video> & Pick<Video, 'author' | 'file'>) {
  const added: Video = {
    VideoId: ++lastId,
    time: now(),
    text: '',
    audit: Audit.WAITING,
    remark: '',
    products: [],
    likers: new Set(),
    likes: 0,
    comments: [],
    ...video,
  }
  videos.push(added)
  videos.sort((one, other) => other.time - one.time)
  return added
}

export const isPublic = ({ audit }: Video) => audit === Audit.PASSED
export const videosOf = (author: Account) => videos.filter(video => video.author === author)
export const likedBy = (account: Account) => videos.filter(video => video.likers.has(account))
export const findVideo = (id: string) => videos.find(({ VideoId }) => String(VideoId) === id)
export const theVideo = (id: string) => findVideo(id) ?? refuse('该视频已删除')

export function addComment(video: Video, author: Account, text: string, time = now()) {
  const comment: VideoComment = { CommentId: ++lastId, author, text, time, replies: [] }
  video.comments.unshift(comment)
  return comment
}
export function addReply(comment: VideoComment, author: Account, text: string, answered?: Account, time = now()) {
  const reply: VideoReply = { CommentId: ++lastId, author, text, answered, time }
  comment.replies.unshift(reply)
  return reply
}

/** The accounts that a user follows. */
export const followedBy = perUser(() => new Set<Account>())
export const fansOf = (account: Account) => accounts.filter(other => followedBy(other).has(account))

/** The recommended videos that a user has watched. */
const watchedBy = perUser(() => new Set<Video>())
export function watched(account: Account, ids: string[]) {
  for (const video of videos) if (ids.includes(String(video.VideoId))) watchedBy(account).add(video)
}

const orders = perUser(() => ({ videos: [] as Video[] }))
/** All public videos, the unwatched ones first. The order is kept until the feed reloads. */
export function recommendedTo(account: Account | undefined, isReload: boolean) {
  if (!account) return videos.filter(isPublic)
  const order = orders(account)
  if (isReload) {
    const seen = watchedBy(account)
    order.videos = [...videos.filter(video => !seen.has(video)), ...videos.filter(video => seen.has(video))]
  }
  return order.videos.filter(video => isPublic(video) && videos.includes(video))
}
