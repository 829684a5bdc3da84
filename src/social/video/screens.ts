/** The options of the comments of a video. */
export interface CommentOptions {
  /** The page size. */
  size: number
  /** The list loads further pages, and a new comment is inserted at once; otherwise the whole list reloads. */
  grows: boolean
  /** Own comments are deleted by a long press instead of a link. */
  deletesByPress: boolean
  timeOf: 'Time' | 'CreationTime'
  placeholder: string
  mostLetters: number
  tellsLimit: boolean
}

/** The buttons on a video. */
export type VideoAction = 'place' | 'author' | 'follow' | 'like' | 'comments' | 'goods' | 'delete' | 'publish'

/** The feed and the player share their components. These options tell them apart. */
export interface Screen {
  /** Everything but a like asks visitors to sign in. */
  isGated: boolean
  /** How long the like button is blocked after a like, in ms. */
  likeRests: number
  /** The avatar opens the author's page. */
  leadsToAuthor: boolean
  countsComments: boolean
  /** Shows the review, and lets the author delete the video and remove its linked goods. */
  isForOwner: boolean
  commentOptions: CommentOptions
}

export const screens: Record<'feed' | 'player', Screen> = {
  feed: {
    isGated: true,
    likeRests: 500,
    leadsToAuthor: true,
    countsComments: true,
    isForOwner: false,
    commentOptions: {
      size: 6,
      grows: true,
      deletesByPress: true,
      timeOf: 'Time',
      placeholder: '说点什么吧~',
      mostLetters: 100,
      tellsLimit: true,
    },
  },
  player: {
    isGated: false,
    likeRests: 0,
    leadsToAuthor: false,
    countsComments: false,
    isForOwner: true,
    commentOptions: {
      size: 100,
      grows: false,
      deletesByPress: false,
      timeOf: 'CreationTime',
      placeholder: '发条你想说的话~',
      mostLetters: 50,
      tellsLimit: false,
    },
  },
}
