import { expect, test, vi } from 'vitest'
import type { PickedFile } from '@/platform/media'
import { sizeOf } from '../video/publish'
import { storeVideo } from './submit'

const uploadSigned = vi.hoisted(() => vi.fn())
const compressVideo = vi.hoisted(() => vi.fn())
const notice = vi.hoisted(() => vi.fn())
vi.mock('@/platform/media', () => ({ compressVideo }))
vi.mock('@/platform/runtime', () => ({ origin: 'https://a.cn' }))
vi.mock('@/shell/api/once', () => ({}))
vi.mock('@/shell/api/upload', () => ({ objectKeys: (_: string, [file]: PickedFile[]) => [file.name], uploadSigned }))
vi.mock('@/shell/page/dialogs', () => ({ notice }))
vi.mock('../video/shortVideo', () => ({}))

const page = { isOnTop: () => true }
const draftOf = (size: number) => {
  const blob = { size } as Blob
  return { file: { path: '', name: 'picked.mp4', blob }, fileNum: sizeOf(blob) }
}

test.each([
  [35_840_000, 'picked.mp4'],
  [35_900_000, 'smaller.mp4'],
])('of a video of %i bytes %s goes to the store', async (size, name) => {
  compressVideo.mockResolvedValue({ name: 'smaller.mp4' })
  uploadSigned.mockResolvedValue(true)
  expect(await storeVideo(page, draftOf(size))).toContain(name)
})

test('compresses and uploads a video only once in several attempts', async () => {
  const draft = draftOf(4e7)
  compressVideo.mockReset().mockRejectedValueOnce(new Error('failed')).mockResolvedValueOnce({ name: 'smaller.mp4' })
  uploadSigned.mockReset().mockResolvedValueOnce(false).mockResolvedValueOnce(true)
  for (const told of ['视频出错，请重新上传视频！', '上传失败']) {
    expect(await storeVideo(page, draft)).toBeUndefined()
    expect(notice).toHaveBeenLastCalledWith(told)
  }
  expect(await storeVideo(page, draft)).toContain('smaller.mp4')
  expect(await storeVideo(page, draft)).toContain('smaller.mp4')
  expect(uploadSigned).toHaveBeenCalledTimes(2)
})
