import { expect, test, vi } from 'vitest'
import { addComment, VideoComment, VideoReply } from './comments'

const call = vi.hoisted(() => vi.fn())
const callOnce = vi.hoisted(() => vi.fn())
vi.mock('@/shell/api/call', () => ({ quietCall: call }))
vi.mock('@/shell/api/once', () => ({ callOnce }))

test.each([
  ['a comment', null, 7, undefined],
  ['a comment that names 0 as the one above it', '0', 7, undefined],
  ['a comment that names nothing there', '', 7, undefined],
  ['an answer', 5, 5, 3],
])('what answers %s stands under the right one', async (_, Reply, commentId, replyUserId) => {
  callOnce.mockResolvedValue({ CommentId: 9 })
  const answered = VideoReply({ CommentId: 7, UserId: 3, Reply })
  expect(await addComment(1, '好', [], answered)).toBe(9)
  expect(callOnce.mock.lastCall![1]).toEqual({ videoId: 1, commentText: '好', commentId, replyUserId })
})

test('a comment that never arrived is no older one with the same words', async () => {
  const sent = [7, 8].map(CommentId => ({ CommentId, CommentText: '好', Oneself: true }))
  // the response gets lost
  callOnce.mockImplementation((_url, _data, { changed }) => changed())
  const send = (List: object[]) => {
    call.mockResolvedValueOnce({ List, TotalCount: List.length })
    return addComment(1, '好', [VideoComment(sent[0])!])
  }
  expect(await send(sent.slice(0, 1))).toBeUndefined()
  expect(await send(sent)).toBe(8)
})
