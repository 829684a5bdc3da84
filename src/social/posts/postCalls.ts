import type { Point } from '@/platform/location'
import { storage } from '@/platform/storage'
import { call, quietCall } from '@/shell/api/call'
import { lists } from '@/shell/api/lists'
import { callOnce, lookAt } from '@/shell/api/once'
import { type PagedList, type Paging, useList } from '@/shell/api/pagedList'
import { type Id, isSame } from '@/shell/api/record'
import { notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'
import { chatIdentity } from '@/shell/session/identity'
import { askForRows } from '../rows'
import { COMMENTS, liked, Post, PostComment } from './post'

/** The user's position, and the author whose posts are wanted; by default all. */
interface Search extends Point {
  userId?: Id
}
const askForPosts = (page: Paging, search: Search) =>
  askForRows(Post, `GetCommunityDynamic${'userId' in search ? 'ByUserId' : ''}PageList`, page, search)

/** The list of a `PostList`. */
export const usePosts = (search: () => Search) =>
  useList(page => askForPosts(page, search()), {
    id: ({ Id }) => Id,
    // his own are among all
    looking: () => isSame(search().userId ?? storage.get('userId'), storage.get('userId')) && lookAt(lists.posts),
  })

const askForComments = (id: Post['Id'], page: Paging) => askForRows(PostComment, 'GetCommentByDynamicId', page, { id })

/** The comments of a post, the newest first. */
export const useComments = (id: Post['Id'], size: number) =>
  useList(page => askForComments(id, page), { size, id: ({ Id }) => Id })

/** Undefined when the post is deleted. */
export const askForPost = (id: unknown, showLoading = false) =>
  call('Community/GetCommunityDynamicById', { id }, { showLoading }).then(Post)

const LIKED_POST = 1
/** Likes or unlikes a post. The server has one toggle for both. */
export async function toggleLike(post: Post) {
  const { Id: id } = post
  const IsLike = !post.IsLike
  const changed = async () => (await askForPost(id))?.IsLike === IsLike
  await callOnce('Community/LikeThe', { id, likeType: LIKED_POST }, { of: String(id), showLoading: false, changed })
  const { user: UserName = '', img: UserPicture = '' } = chatIdentity()
  Object.assign(post, liked(post, IsLike, { UserId: storage.get('userId'), UserName, UserPicture }))
}

interface NewComment {
  DynamicId: Post['Id']
  Content: string
  /** The addressee of a reply. */
  UserId?: PostComment['UserId']
}

/** Comments on a post. `known` are the comments on the screen: the user may have said the same before. */
export function addComment(comment: NewComment, known: PostComment[], showLoading = false) {
  async function changed() {
    const { List } = await askForComments(comment.DynamicId, { pageIndex: 1, pageSize: COMMENTS })
    const isNew = ({ Id }: PostComment) => !known.some(other => other.Id === Id)
    return List.some(row => row.IsMy && row.Content === comment.Content && isNew(row))
  }
  return callOnce('Community/AddComment', { CommentType: 1, ...comment }, { showLoading, changed })
}

/** Shows a stored comment among the others. When they can't be loaded, the user hears that it is stored. */
export const showComment = (comments: PagedList<PostComment>) => void comments.reload().catch(() => notice('评论成功'))

/** Deletes the user's own post after a confirmation. True when it is deleted. */
export async function deletePost({ confirmDialog }: Page, id: Post['Id']) {
  if (!(await confirmDialog({ title: '提示', content: '你确定要删除该动态吗' }))) return false
  const changed = async () => !(await askForPost(id))
  await callOnce('Community/DeleteMyDynamic', { id }, { showLoading: false, changed })
  return true
}

export async function deleteComment(id: PostComment['Id']) {
  await quietCall('Community/DeleteMyComment', { id })
  notice('删除成功')
}

/** The request for a new post; `dynamicResourceUrl` has the keys of its files. */
interface NewPost {
  DynamicText: string
  latitude: number
  longitude: number
  DynamicAddres: string
  resourceType: number
  dynamicResourceUrl: string
  videoWide: number
  videoHeight: number
}

/** Publishes a post whose files are uploaded. */
export const publishPost = (post: NewPost) => quietCall('Community/PublishDynamic', post)
