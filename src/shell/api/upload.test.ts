import { readFile } from 'node:fs/promises'
import { BlobSource, BufferTarget, Conversion, Input, Mp4OutputFormat, Output, WEBM } from 'mediabunny'
import { expect, test, vi } from 'vitest'
import { dateStamp, upload } from './upload'

const sent = vi.hoisted(() => [] as FormData[])
vi.mock('@/platform/origin', () => ({ origin: '' }))
vi.mock('@/platform/http', () => ({
  async http({ body }: { body: FormData }) {
    sent.push(body)
    return { status: 200 }
  },
}))
vi.mock('./request', () => ({ $request: async () => ({ ErrorCode: 200, Data: { Host: '/files/' } }) }))

test.each([
  [new Date(2024, 2, 5, 14, 7, 30, 45), '20240305140745'],
  [new Date(2024, 10, 25, 9, 5, 0, 3), '20241125090503'],
  [new Date(2024, 10, 25, 0, 0, 59, 812), '202411250000812'],
])('%s', (moment, stamp) => expect(dateStamp(moment)).toBe(stamp))

const HERE = '+22.5461+114.0529/'
/** A video as phones record it. */
async function film() {
  const clip = new Blob([await readFile('server/social/clips/hot-pot.webm')])
  const target = new BufferTarget()
  const conversion = await Conversion.init({
    input: new Input({ source: new BlobSource(clip), formats: [WEBM] }),
    output: new Output({ format: new Mp4OutputFormat({ metadataFormat: 'udta' }), target }),
    tags: { raw: { '©xyz': HERE } },
  })
  await conversion.execute()
  return new Blob([target.buffer!], { type: 'video/mp4' })
}
const holdsPlace = async (file: Blob) => (await file.text()).includes(HERE)

test('every file goes up under a key of its own, and a video keeps to itself where it was taken', async () => {
  const blob = await film()
  expect(await holdsPlace(blob)).toBe(true)
  const picture = { name: 'cat.photo.png', blob: new Blob(['cat']) }
  const keys = await upload('IM', [picture, picture, picture, { name: 'cat.MOV', blob }])
  expect(new Set(keys).size).toBe(4)
  // folder by minute and milliseconds, then a number on both sides of the same stamp
  const endings = keys.map(key => /^Upload\/Image\/IM\/\d{14,15}\/(\d{1,4})20\d{12,13}\1(\.\w+)$/.exec(key)?.[2])
  expect(endings).toEqual(['.png', '.png', '.png', '.mp4'])
  expect(sent.map(form => form.get('Key'))).toEqual(keys)
  const stored = sent.at(-1)!.get('file') as File
  expect([stored.size > 100000, await holdsPlace(stored)]).toEqual([true, false])
})
