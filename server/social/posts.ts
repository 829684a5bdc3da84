import { type Call, type Controller, paged, refuse, signedIn, type SignedInCall } from '../core/call.ts'
import { stamp } from '../core/clock.ts'
import { storedFile } from '../core/files.ts'
import { didTask } from '../core/tasks.ts'
import { coursePages } from './courses.ts'
import { findPerson } from './people.ts'
import { addComment, addPost, type Comment, findPost, type Post, posts, postsOf, remove, thePost } from './postModel.ts'
import { greetReader, reactToPost, replyToComment } from './postSeed.ts'

const authorFields = ({ UserId, UserName, UserPicture }: Post['author']) => ({ UserId, UserName, UserPicture })

const postFor =
  ({ user, origin }: Call) =>
  (post: Post) => {
    const addresses = post.files.map(file => `${origin}/${file}`)
    return {
      Id: post.Id,
      ...authorFields(post.author),
      CreationTime: stamp(post.time),
      DynamicText: post.text,
      ResourceType: post.isVideo ? 1 : 0,
      DynamicResourceUrls: addresses,
      PreviewDynamicResourceUrls: post.isVideo ? [] : addresses,
      VideoWide: post.width,
      VideoHeight: post.height,
      DynamicAddres: post.place,
      Longitude: post.longitude,
      Latitude: post.latitude,
      IsLike: !!user && post.likers.includes(user),
      LikenumInt: post.likers.length,
      UserLikeList: post.likers.map(authorFields),
      TranspondNum: post.shares,
      CommentNum: post.comments.length,
      IsMy: post.author === user,
    }
  }

const commentFor =
  ({ user }: Call) =>
  ({ Id, author, text, answered, time }: Comment) => ({
    Id,
    ...authorFields(author),
    Content: text,
    ReplyUserName: answered?.UserName ?? '',
    CreationTimeFormat: stamp(time),
    IsMy: author === user,
  })

/** One page of a list, as the caller may see it. */
function pageFor<Row>(rows: Row[], call: Call, write: (call: Call) => (row: Row) => object) {
  const { List, TotalCount } = paged(rows, call)
  return { List: List.map(write(call)), TotalCount }
}

const MOST_LETTERS = 140
const MOST_PICTURES = 9
function publish(call: SignedInCall) {
  const text = String(call.get('DynamicText') ?? '')
  const keys = call.list('dynamicResourceUrl')
  if (!text && !keys.length) refuse('说点什么吧~')
  if (text.length > MOST_LETTERS) refuse('动态内容过长')
  if (keys.length > MOST_PICTURES) refuse('最多上传9张图片')
  if (!keys.every(storedFile)) refuse('图片或视频上传失败，请重新上传')
  const post = addPost({
    author: call.user,
    text,
    isVideo: call.number('resourceType') === 1,
    files: keys.map(key => `files/${key}`),
    width: call.number('videoWide'),
    height: call.number('videoHeight'),
    place: call.text('DynamicAddres'),
    longitude: call.number('longitude'),
    latitude: call.number('latitude'),
  })
  reactToPost(post)
  didTask(call.user, '发布圈子', post.Id)
}

const LIKED_POST = 1

export const circle: Controller = {
  'Community/GetCommunityDynamicPageList'(call) {
    if (call.user) greetReader(call.user)
    return pageFor(posts, call, postFor)
  },
  'Community/GetCommunityDynamicByUserIdPageList'(call) {
    const id = call.record('search').text('userId')
    const author = id ? findPerson(id) : (call.user ?? refuse('请先登录', 401))
    return pageFor(postsOf(author), call, postFor)
  },
  'Community/GetCommunityDynamicById'(call) {
    const post = findPost(call.text('id'))
    return post && postFor(call)(post)
  },
  'Community/GetCommentByDynamicId': call =>
    pageFor(findPost(call.record('search').text('id'))?.comments ?? [], call, commentFor),

  'Community/PublishDynamic': signedIn(publish),
  'Community/DeleteMyDynamic': signedIn(call => {
    const post = thePost(call.text('id'))
    if (post.author !== call.user) refuse('只能删除自己的动态')
    remove(posts, post)
  }),
  'Community/AddComment': signedIn(call => {
    const post = thePost(call.text('DynamicId'))
    const text = call.text('Content')
    if (!text) refuse('请输入评论内容')
    if (text.length > 1000) refuse('评论内容过长')
    const answered = call.text('UserId') ? findPerson(call.text('UserId')) : undefined
    addComment(post, call.user, text, answered)
    replyToComment(post, call.user, answered)
    didTask(call.user, '圈子评论', post.comments[0].Id)
  }),
  'Community/DeleteMyComment': signedIn(call => {
    for (const { comments } of posts) {
      const comment = comments.find(({ Id }) => String(Id) === call.text('id'))
      if (comment?.author === call.user) return remove(comments, comment)
    }
    refuse('该评论已删除')
  }),

  // courses are liked and shared by the same calls
  'Community/LikeThe': signedIn(call => {
    if (call.number('likeType') !== LIKED_POST) return coursePages['Community/LikeThe'](call)
    const { Id, likers } = thePost(call.text('id'))
    if (likers.includes(call.user)) return remove(likers, call.user)
    likers.unshift(call.user)
    didTask(call.user, '圈子点赞', Id)
  }),
  'Community/TranspondThe'(call) {
    const post = findPost(call.text('id'))
    if (!post) return coursePages['Community/TranspondThe'](call)
    post.shares++
  },
}
