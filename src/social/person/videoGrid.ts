import { useList } from '@/shell/api/pagedList'
import { askForVideos, Review, type ShortVideo } from '../video/shortVideo'

/** Which of somebody's videos a grid shows, as the player knows them: his own, or those that he likes. */
export type Kind = 1 | 2
export const FILMED = 1

/** Videos for a `VideoGrid`. Without `userId` they are the person's. */
export const useVideos = (kind: Kind, userId?: () => ShortVideo['UserId']) =>
  useList(page => askForVideos(page, { isLike: kind !== FILMED, videoId: '', userId: userId?.() }), {
    id: ({ VideoId }) => VideoId,
  })

/** Where a grid stands decides what its videos tell. */
interface Place {
  /** The moment of the video that is its picture, in ms. */
  frame: number
  tellsRemoval: boolean
  /** How many like a video stands also on those that somebody else has filmed. */
  countsLikes: boolean
}
export const places: Record<'person' | 'mine', Place> = {
  /** On somebody's page. */
  person: { frame: 1000, tellsRemoval: true, countsLikes: true },
  /** On a page for the person's videos alone. */
  mine: { frame: 0, tellsRemoval: false, countsLikes: false },
}

interface Note {
  text: string
  /** The text is the number of those who like the video. */
  isLikes?: boolean
  /** Why nobody else sees the video. */
  reason?: string
}
const because = (reason?: string) => `原因：${reason || '未备注~'}`

/** What is written on a video in a grid: how many like it, or what has become of it. */
export function noteOn(video: ShortVideo, kind: Kind, place: Place): Note | undefined {
  const { AuditStatus, AuditRemark, ShopState, Instructions, PraiseNumber } = video
  const isFilmed = kind === FILMED
  if (place.tellsRemoval && ShopState === 1) return { text: '视频已下架', reason: because(Instructions) }
  if (AuditStatus === Review.PASSED && (isFilmed || place.countsLikes))
    return { text: String(PraiseNumber), isLikes: true }
  if (AuditStatus === Review.WAITING && isFilmed) return { text: '视频审核中...' }
  if (AuditStatus === Review.REFUSED && isFilmed) return { text: '审核失败', reason: because(AuditRemark) }
}
