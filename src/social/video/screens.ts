/** How the comments of a video are read and written. */
export interface Talk {
  /** How many come at once. */
  size: number
  /** The next ones are asked for, and one's own comment stands there at once. Else everything is loaded anew. */
  grows: boolean
  /** One's own are deleted by a long press, else by a link under them. */
  deletesByPress: boolean
  timeOf: 'Time' | 'CreationTime'
  placeholder: string
  mostLetters: number
  tellsLimit: boolean
}

/** What can be done about a video. */
export type VideoAction = 'place' | 'author' | 'follow' | 'like' | 'comments' | 'goods' | 'delete' | 'publish'

/** The feed and the player are one screen. This is what tells them apart. */
export interface Screen {
  /** Nothing but a like is to be had without signing in. */
  isGated: boolean
  /** How long the like rests after the server has taken it, in ms. */
  likeRests: number
  /** The author's picture leads to his page. */
  leadsToAuthor: boolean
  countsComments: boolean
  /** Shows how the review went. Who has filmed the video can delete it, and take its goods off. */
  isForOwner: boolean
  talk: Talk
}

export const screens: Record<'feed' | 'player', Screen> = {
  feed: {
    isGated: true,
    likeRests: 500,
    leadsToAuthor: true,
    countsComments: true,
    isForOwner: false,
    talk: {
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
    talk: {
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
