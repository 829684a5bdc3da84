import { expect, test, vi } from 'vitest'
import { commentFold, liked, likersShown, placeOf, Post, shareContent } from './post'

vi.mock('@/platform/origin', () => ({ origin: 'https://app.example' }))

const post = (fields: Partial<Post>) => Post({ UserName: '林晓晓', ...fields })!
const people = (count: number) =>
  Array.from({ length: count }, (_, UserId) => ({ UserId, UserName: '', UserPicture: '' }))

test.each([
  ['广东省深圳市盐梅路9号zxx深圳市·大梅沙', { address: '广东省深圳市盐梅路9号', label: '深圳市·大梅沙' }],
  ['盐梅路9号', { address: '盐梅路9号', label: '' }],
])('the place "%s" is read', (DynamicAddres, place) => expect(placeOf(post({ DynamicAddres }))).toEqual(place))

test('adds a new liker at the front, and removes one by id', () => {
  const [me, ...others] = people(3)
  const before = post({ LikenumInt: 2, UserLikeList: others })
  const after = liked(before, true, me)
  expect(after).toMatchObject({ IsLike: true, LikenumInt: 3, UserLikeList: [me, ...others] })
  const again = liked(post(after), false, { ...me, UserId: String(me.UserId) })
  expect(again).toMatchObject({ IsLike: false, LikenumInt: 2, UserLikeList: others })
  // the server may send only some of the likers
  expect(liked(before, false, me)).toMatchObject({ LikenumInt: 1, UserLikeList: others })
})

test.each([
  [18, false, 18, ''],
  [19, false, 14, '展开'],
  [19, true, 19, '收起'],
])('of %i people who like it, unfolded: %s, %i are shown', (count, isUnfolded, shown, fold) => {
  const row = likersShown(people(count), isUnfolded)
  expect([row.shown.length, row.fold]).toEqual([shown, fold])
})

test.each([
  [5, 5, true, ''],
  [6, 5, false, '展开更多'],
  [6, 6, true, '收起评论'],
  // the others are hidden, since their authors are blocked
  [6, 5, true, ''],
])('of %i comments %i are shown, all there are: %s', (total, shown, isAll, fold) =>
  expect(commentFold(total, shown, isAll)).toBe(fold),
)

test.each([
  ['pictures', 0, ['/a.jpg', '/b.jpg'], '/a.jpg'],
  ['nothing', 0, [], 'https://app.example/static/logo.png'],
  ['a video', 1, ['/a.mp4'], '/a.mp4?x-oss-process=video/snapshot,t_0,f_jpg,w_0,h_0,ar_auto'],
  ['a video that is missing', 1, [], 'https://app.example/static/logo.png'],
])('a post with %s is shared with a picture', (_, ResourceType, DynamicResourceUrls, picture) =>
  expect(shareContent(post({ ResourceType, DynamicResourceUrls })).picture).toBe(picture),
)
