import { expect, test, vi } from 'vitest'
import type { NamedFile } from '@/platform/media'
import { storeVideo } from './submit'

const upload = vi.hoisted(() => vi.fn())
const compressVideo = vi.hoisted(() => vi.fn())
vi.mock('@/platform/media', () => ({ compressVideo }))
vi.mock('@/platform/origin', () => ({ origin: 'https://a.cn' }))
vi.mock('@/platform/runtime', () => ({ isPhone: false }))
vi.mock('@/shell/api/upload', () => ({ upload }))

const keysOf = async (_: string, files: NamedFile[]) => files.map(({ name }) => name)
const draftOf = (size: number) => ({ file: { path: '', name: 'picked.mp4', blob: { size } as Blob } })

test.each([
  [35_840_000, 'picked.mp4'],
  [35_900_000, 'smaller.mp4'],
])('of a video of %i bytes %s goes to the store', async (size, name) => {
  compressVideo.mockResolvedValue({ name: 'smaller.mp4' })
  upload.mockImplementation(keysOf)
  expect(await storeVideo(draftOf(size))).toContain(name)
})

test('compresses and uploads a video only once in several attempts', async () => {
  const draft = draftOf(4e7)
  compressVideo.mockReset().mockRejectedValueOnce(new Error('failed')).mockResolvedValueOnce({ name: 'smaller.mp4' })
  upload.mockReset().mockRejectedValueOnce(new Error('上传失败')).mockImplementationOnce(keysOf)
  for (const reason of ['视频出错，请重新上传视频！', '上传失败'])
    await expect(storeVideo(draft)).rejects.toThrow(reason)
  const address = await storeVideo(draft)
  expect(address).toContain('smaller.mp4')
  expect(await storeVideo(draft)).toBe(address)
  expect(upload).toHaveBeenCalledTimes(2)
})
