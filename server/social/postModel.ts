import type { Account } from '../core/accounts.ts'
import { refuse } from '../core/call.ts'
import { now } from '../core/clock.ts'

export interface Comment {
  Id: number
  author: Account
  text: string
  /** The addressee of a reply. */
  answered?: Account
  time: number
}

export interface Post {
  Id: number
  author: Account
  time: number
  text: string
  isVideo: boolean
  /** Paths of its pictures or its video. */
  files: string[]
  width: number
  height: number
  /** The address, "zxx" and the name of the place, or ''. */
  place: string
  longitude: number
  latitude: number
  likers: Account[]
  shares: number
  /** The newest first, like the posts. */
  comments: Comment[]
}

export const posts: Post[] = []
export const postsOf = (author: Account) => posts.filter(post => post.author === author)
export const findPost = (id: string) => posts.find(({ Id }) => String(Id) === id)
export const thePost = (id: string) => findPost(id) ?? refuse('该动态已删除')

let lastId = 5000
export function addPost(post: Partial<Post> & Pick<Post, 'author'>) {
  const added: Post = {
    Id: ++lastId,
    time: now(),
    text: '',
    isVideo: false,
    files: [],
    width: 0,
    height: 0,
    place: '',
    longitude: 0,
    latitude: 0,
    likers: [],
    shares: 0,
    comments: [],
    ...post,
  }
  posts.push(added)
  posts.sort((one, other) => other.time - one.time)
  return added
}

export function addComment(post: Post, author: Account, text: string, answered?: Account, time = now()) {
  post.comments.unshift({ Id: ++lastId, author, text, answered, time })
}

export const remove = <Row>(rows: Row[], row: Row) => void rows.splice(rows.indexOf(row), 1)
