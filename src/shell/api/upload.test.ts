import { expect, test, vi } from 'vitest'
import { forgetHandedOver } from '../store/personal'
import { dateStamp, upload } from './upload'

const sent = vi.hoisted(() => [] as FormData[])
const store = vi.hoisted(() => ({ Policy: '', answer: { status: 200, text: '' } }))
vi.mock('@/platform/origin', () => ({ origin: '' }))
vi.mock('@/platform/http', () => ({
  async http({ body }: { body: FormData }) {
    sent.push(body)
    return store.answer
  },
}))
vi.mock('./request', () => ({
  $request: async () => ({ ErrorCode: 200, Data: { Host: '/files/', Policy: store.Policy } }),
}))
/** Makes a video of the wish for it. */
vi.mock('@/platform/videoWorker?worker', () => ({
  default: class {
    postMessage = ([, wish]: unknown[], [answer]: MessagePort[]) =>
      answer.postMessage(new Blob([JSON.stringify(wish) ?? 'a copy']))
    terminate() {}
  },
}))

test.each([
  [new Date(2024, 2, 5, 14, 7, 30, 45), '20240305140745'],
  [new Date(2024, 10, 25, 9, 5, 0, 3), '20241125090503'],
  [new Date(2024, 10, 25, 0, 0, 59, 812), '202411250000812'],
])('%s', (moment, stamp) => expect(dateStamp(moment)).toBe(stamp))

test('every file goes up under a key of its own, and a video as a copy or smaller', async () => {
  const picture = { name: 'cat.photo.png', blob: new Blob(['cat']) }
  const video = (size: number) => ({
    name: 'cat.MOV',
    blob: new Blob([new Uint8Array(size)], { type: 'video/quicktime' }),
  })
  const keys = await upload('IM', [picture, picture, picture, video(35_840_000), video(35_900_000)])
  expect(new Set(keys).size).toBe(5)
  // folder by minute and milliseconds, then a number on both sides of the same stamp
  const endings = keys.map(key => /^Upload\/Image\/IM\/\d{14,15}\/(\d{1,4})20\d{12,13}\1(\.\w+)$/.exec(key)?.[2])
  expect(endings).toEqual(['.png', '.png', '.png', '.mp4', '.mp4'])
  expect(sent.map(form => form.get('Key'))).toEqual(keys)
  const stored = await Promise.all(sent.map(form => (form.get('file') as File).text()))
  expect(stored).toEqual(['cat', 'cat', 'cat', 'a copy', '{"isSmaller":true}'])
})

test('nothing goes on in the name of somebody else who signs in meanwhile', async () => {
  const stored = upload('Complaint', [{ name: 'cat.gif', blob: new Blob(['cat'], { type: 'image/gif' }) }])
  forgetHandedOver()
  await expect(stored).rejects.toThrow('earlier user')
})

const policy = btoa(JSON.stringify({ conditions: [{ bucket: 'a' }, ['content-length-range', 0, 2 ** 20]] }))
const refusal = { status: 400, text: '<Error><Code>EntityTooLarge</Code></Error>' }
test.each([
  ['is not sent to a store that has said so', policy, { status: 200, text: '' }, '文件过大，不能超过1MB', 0],
  ['is refused with the reason by any other', 'cG9saWN5', refusal, '文件过大', 1],
])('a file that is too large %s', async (_, Policy, answer, reason, calls) => {
  Object.assign(store, { Policy, answer })
  sent.length = 0
  const large = { name: 'dance.gif', blob: new Blob([new Uint8Array(2 ** 21)], { type: 'image/gif' }) }
  await expect(upload('IM', [large])).rejects.toThrow(reason)
  expect(sent).toHaveLength(calls)
})
