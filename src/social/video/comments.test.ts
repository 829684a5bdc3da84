import { expect, test, vi } from 'vitest'
import { Lost } from '@/shell/api/errors'
import { addComment, VideoComment, VideoReply } from './comments'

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
  expect(await addComment(1, '好', [], answered)).toBe(9)
  expect(call.mock.lastCall![1]).toEqual({ videoId: 1, commentText: '好', commentId, replyUserId })
})

test('a comment that never arrived is no older one with the same words', async () => {
  const sent = [7, 8].map(CommentId => ({ CommentId, CommentText: '好', Oneself: true }))
  const known = [VideoComment(sent[0])!]
  const send = (List: object[]) => {
    call.mockRejectedValueOnce(new Lost('网络错误')).mockResolvedValueOnce({ List, TotalCount: List.length })
    return addComment(1, '好', known)
  }
  await expect(send(sent.slice(0, 1))).rejects.toThrow('网络错误')
  expect(await send(sent)).toBe(8)
})
