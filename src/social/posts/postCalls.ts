import type { Point } from '@/platform/location'
import { storage } from '@/platform/storage'
import { listOf } from '@/shell/api/answer'
import { granted, once } from '@/shell/api/once'
import { usePagedList, type Page as ListPage } from '@/shell/api/pagedList'
import { $request } from '@/shell/api/request'
import { notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'
import { chatIdentity } from '@/shell/session/identity'
import { askForRows } from '../rows'
import { liked, readComment, readPost, type Post, type PostComment } from './post'

const ask = <Data>(url: string, data: object, showLoading = false) =>
  $request<Data | null>({ url, method: 'POST', data, showLoading })

/** Where the person is, and whose posts he wants if not everybody's. */
interface Search extends Point {
  userId?: unknown
}
const askForPosts = (page: ListPage, search: Search) =>
  askForRows<Post>(`Community/GetCommunityDynamic${'userId' in search ? 'ByUserId' : ''}PageList`, page, search)

/** A list of posts as `PostList` shows it. */
export const usePosts = (search: () => Search) =>
  usePagedList<Post>(page => askForPosts(page, search()), { id: ({ Id }) => Id, read: readPost })

const askForComments = (id: Post['Id'], page: ListPage) =>
  askForRows<PostComment>('Community/GetCommentByDynamicId', page, { id })

/** The comments of a post, the newest first. */
export const useComments = (id: () => Post['Id'], size: number) =>
  usePagedList<PostComment>(page => askForComments(id(), page), { size, id: ({ Id }) => Id, read: readComment })

/** Without a post in its answer there is none any more. */
export const askForPost = (id: unknown, showLoading = false) =>
  ask<Post>('Community/GetCommunityDynamicById', { id }, showLoading)

const LIKED_POST = 1

/** Likes a post, or takes that back: the server only turns it round. */
export async function turnLike(post: Post) {
  const IsLike = !post.IsLike
  const { ErrorCode } = await once(
    {
      url: 'Community/LikeThe',
      data: { id: post.Id, likeType: LIKED_POST },
      intent: [post.Id, IsLike],
      showLoading: false,
    },
    { changed: async () => !!granted(await askForPost(post.Id))?.IsLike === IsLike },
  )
  if (ErrorCode !== 200) return
  const { user: UserName = '', img: UserPicture = '' } = chatIdentity()
  Object.assign(post, liked(post, IsLike, { UserId: storage.get('userId'), UserName, UserPicture }))
}

interface NewComment {
  /** The post. */
  DynamicId: Post['Id']
  Content: string
  /** Whom it answers. */
  UserId?: PostComment['UserId']
}

/** Writes under a post. False when the server doesn't take it. */
export async function addComment(comment: NewComment, showLoading = false) {
  const { DynamicId, Content } = comment
  const { ErrorCode, Msg } = await once(
    { url: 'Community/AddComment', data: { CommentType: 1, ...comment }, showLoading },
    {
      added: async isNew => {
        const latest = granted(await askForComments(DynamicId, { pageIndex: 1, pageSize: 20 }))
        return listOf<PostComment>(latest?.List)
          .map(readComment)
          .some(other => other.IsMy && other.Content.trim() === Content.trim() && isNew(other.Id))
      },
    },
  )
  if (ErrorCode !== 200) notice(Msg)
  return ErrorCode === 200
}

/** Takes the person's own post back, once he is sure. True when it is gone. */
export async function deletePost({ confirmDialog }: Page, id: Post['Id']) {
  if (!(await confirmDialog({ title: '提示', content: '你确定要删除该动态吗' }))) return false
  const { ErrorCode, Msg } = await once(
    { url: 'Community/DeleteMyDynamic', data: { id }, showLoading: false },
    { changed: async () => !granted(await askForPost(id)) },
  )
  if (ErrorCode !== 200) notice(Msg)
  return ErrorCode === 200
}

/** False when the server refuses, as it does for one that is gone. */
export async function deleteComment(id: PostComment['Id']) {
  const { ErrorCode, Msg } = await ask('Community/DeleteMyComment', { id })
  notice(ErrorCode === 200 ? '删除成功' : Msg)
  return ErrorCode === 200
}

/** A post as the server takes it; `dynamicResourceUrl` are the keys of its files. */
export interface NewPost {
  DynamicText: string
  latitude: number
  longitude: number
  DynamicAddres: string
  resourceType: number
  dynamicResourceUrl: string
  videoWide: number
  videoHeight: number
}

/** Publishes a post whose files are in the store. Each try has new keys for them, but `files` names them as ever. */
export async function publishPost(post: NewPost, files: string[]) {
  const { DynamicText, DynamicAddres, latitude, longitude } = post
  const own = { latitude, longitude, userId: storage.get('userId') }
  const { ErrorCode, Msg } = await once(
    {
      url: 'Community/PublishDynamic',
      data: post,
      intent: [DynamicText, DynamicAddres, files],
      showLoading: false,
    },
    {
      added: async isNew => {
        const latest = granted(await askForPosts({ pageIndex: 1, pageSize: 10 }, own))
        const isAlike = (other: Post) =>
          other.DynamicText.trim() === DynamicText.trim() && other.DynamicResourceUrls.length === files.length
        return listOf<Post>(latest?.List)
          .map(readPost)
          .some(other => isAlike(other) && isNew(other.Id))
      },
    },
  )
  if (ErrorCode !== 200) notice(Msg)
  return ErrorCode === 200
}
