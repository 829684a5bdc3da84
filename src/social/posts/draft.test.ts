import { expect, test, vi } from 'vitest'
import { placeText, type PostVideo, shorten, storeVideo } from './draft'

const upload = vi.hoisted(() => vi.fn())
vi.mock('@/shell/api/upload', () => ({ upload }))
vi.mock('@/platform/origin', () => ({ origin: '' }))

const at = { longitude: 114, latitude: 22 }
test.each([
  ['广东省深圳市南山区桂庙路12号', '桂庙小店', '深圳市·桂庙小店'],
  ['北京市朝阳区建国路1号', '国贸', '北京市·国贸'],
  ['新疆维吾尔自治区伊犁哈萨克自治州伊宁市解放路', '汉人街', '伊宁市·汉人街'],
  ['云南省大理白族自治州古城', '洱海门', '洱海门'],
  ['广东省深圳市南山区桂庙路12号', '', '深圳市·南山区桂庙路12号'],
])('%s, %s is named %s', (address, name, label) =>
  expect(placeText({ address, name, ...at })).toBe(`${address}zxx${label}`),
)

test('cuts a text to 140 characters without splitting an emoji', () => {
  expect(shorten('字'.repeat(141))).toHaveLength(140)
  expect(shorten('字'.repeat(139) + '😀')).toBe('字'.repeat(139))
  expect(shorten('字'.repeat(138) + '😀')).toHaveLength(140)
})

test('uploads a video once, and again after a failure', async () => {
  const video = { width: 720, height: 1280 } as PostVideo
  upload.mockRejectedValueOnce(new Error('lost')).mockResolvedValueOnce(['key'])
  const failed = await Promise.allSettled([storeVideo(video), storeVideo(video)])
  expect(failed.map(({ status }) => status)).toEqual(['rejected', 'rejected'])
  expect(upload).toHaveBeenCalledTimes(1)
  expect([await storeVideo(video), await storeVideo(video)]).toEqual(['key', 'key'])
  expect(upload).toHaveBeenCalledTimes(2)
})
