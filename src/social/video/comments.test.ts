import { expect, test, vi } from 'vitest'
import { addComment, VideoReply } from './comments'

const call = vi.hoisted(() => vi.fn())
vi.mock('@/shell/api/call', () => ({ quietCall: call }))

test.each([
  ['a comment', null, 7, undefined],
  ['a comment that names 0 as the one above it', '0', 7, undefined],
  ['a comment that names nothing there', '', 7, undefined],
  ['an answer', 5, 5, 3],
])('what answers %s stands under the right one', async (_, Reply, commentId, replyUserId) => {
  call.mockResolvedValue({ CommentId: 9 })
  const answered = VideoReply({ CommentId: 7, UserId: 3, Reply })
  expect(await addComment(1, '好', answered)).toBe(9)
  expect(call.mock.lastCall![1]).toEqual({ videoId: 1, commentText: '好', commentId, replyUserId })
})
