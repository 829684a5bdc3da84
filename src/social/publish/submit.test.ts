import { expect, test, vi } from 'vitest'
import type { NamedFile } from '@/platform/media'
import { storeVideo } from './submit'

const upload = vi.hoisted(() => vi.fn())
const compressVideo = vi.hoisted(() => vi.fn())
vi.mock('@/platform/media', () => ({ compressVideo }))
vi.mock('@/platform/origin', () => ({ origin: 'https://a.cn' }))
vi.mock('@/platform/runtime', () => ({ isPhone: false }))
vi.mock('@/shell/api/upload', () => ({ upload }))

test('compresses and uploads a video only once in several attempts', async () => {
  const draft = { file: { path: '', name: 'picked.mp4', blob: new Blob() } }
  compressVideo.mockRejectedValueOnce(new Error('failed')).mockResolvedValueOnce({ name: 'smaller.mp4' })
  upload
    .mockRejectedValueOnce(new Error('上传失败'))
    .mockImplementationOnce(async (_: string, [{ name }]: NamedFile[]) => [name])
  for (const reason of ['视频出错，请重新上传视频！', '上传失败'])
    await expect(storeVideo(draft)).rejects.toThrow(reason)
  const address = await storeVideo(draft)
  expect(address).toContain('smaller.mp4')
  expect(await storeVideo(draft)).toBe(address)
  expect(upload).toHaveBeenCalledTimes(2)
})
