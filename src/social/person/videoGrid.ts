import { lists } from '@/shell/api/lists'
import { lookAt } from '@/shell/api/once'
import { useList } from '@/shell/api/pagedList'
import { askForVideos, Review, type ShortVideo } from '../video/shortVideo'

/** 1 for a user's own videos, 2 for those that he likes. The player uses the same numbers. */
export type Kind = 1 | 2
export const FILMED = 1

/** The list of a `VideoGrid`. Without `userId` the signed-in user's. */
export const useVideos = (kind: Kind, userId?: () => ShortVideo['UserId']) =>
  useList(page => askForVideos(page, { isLike: kind !== FILMED, videoId: '', userId: userId?.() }), {
    id: ({ VideoId }) => VideoId,
    looking: () => kind === FILMED && !userId?.() && lookAt(lists.videos),
  })

/** What the tiles show depends on the page. */
interface Place {
  /** The frame that is the cover, in ms. */
  frame: number
  tellsRemoval: boolean
  /** Liked videos of others show their likes too. */
  countsLikes: boolean
}
export const places: Record<'person' | 'mine', Place> = {
  /** The page of a user. */
  person: { frame: 1000, tellsRemoval: true, countsLikes: true },
  /** The page with the signed-in user's videos. */
  mine: { frame: 0, tellsRemoval: false, countsLikes: false },
}

interface Note {
  text: string
  /** The text is the number of likes. */
  isLikes?: boolean
  /** Why the video isn't public. */
  reason?: string
}
const because = (reason?: string) => `原因：${reason || '未备注~'}`

/** The text on a tile: the likes, or the state of the review. */
export function noteOn(video: ShortVideo, kind: Kind, place: Place): Note | undefined {
  const { AuditStatus, AuditRemark, ShopState, Instructions, PraiseNumber } = video
  const isFilmed = kind === FILMED
  if (place.tellsRemoval && ShopState === 1) return { text: '视频已下架', reason: because(Instructions) }
  if (AuditStatus === Review.PASSED && (isFilmed || place.countsLikes))
    return { text: String(PraiseNumber), isLikes: true }
  if (AuditStatus === Review.WAITING && isFilmed) return { text: '视频审核中...' }
  if (AuditStatus === Review.REFUSED && isFilmed) return { text: '审核失败', reason: because(AuditRemark) }
}
