import { expect, test, vi } from 'vitest'
import { pickVideo } from './pickVideo'

const [pick, cutVideo, notice] = vi.hoisted(() => [vi.fn(), vi.fn(), vi.fn()])
vi.mock('@/platform/picker', () => ({ pickVideo: pick }))
vi.mock('@/platform/media', () => ({ cutVideo }))
vi.mock('../page/dialogs', () => ({ during: (_: string, work: () => unknown) => work(), notice }))

const TOO_LONG = '只能上传15秒以内的视频哦~'
test.each([
  ['a short one is taken as it is', { duration: 16 }, true, 'picked', undefined],
  ['a longer one from the album is refused', { duration: 16.5 }, true, undefined, TOO_LONG],
  ['a longer recording is cut', { duration: 40, isNew: true }, true, 'cut', '已保留前15秒'],
  ['but not by every phone', { duration: 40, isNew: true }, false, undefined, TOO_LONG],
])('%s', async (_, video, canCut, taken, told) => {
  notice.mockReset()
  pick.mockResolvedValue({ ...video, file: { name: 'picked' } })
  if (canCut) cutVideo.mockResolvedValue({ name: 'cut', blob: new Blob() })
  else cutVideo.mockRejectedValue(new Error('unavailable'))
  expect((await pickVideo(15))?.file.name).toBe(taken)
  expect(notice.mock.calls[0]?.[0]).toBe(told)
})
