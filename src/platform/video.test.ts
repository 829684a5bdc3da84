import { readFile } from 'node:fs/promises'
import { ALL_FORMATS, BlobSource, BufferTarget, Conversion, Input, Mp4OutputFormat, Output, WEBM } from 'mediabunny'
import { expect, test } from 'vitest'
import { toMp4 } from './video'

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
const lengthOf = (file: Blob) => new Input({ source: new BlobSource(file), formats: ALL_FORMATS }).computeDuration()

test('a video keeps to itself where it was taken, and ends where it is cut', async () => {
  const taken = await film()
  expect(await holdsPlace(taken)).toBe(true)
  const copy = await toMp4(taken)
  expect([copy.size > 100000, await holdsPlace(copy)]).toEqual([true, false])
  expect(await lengthOf(copy)).toBeCloseTo(await lengthOf(taken))
  expect(await lengthOf(await toMp4(taken, { seconds: 2 }))).toBeCloseTo(2, 0)
})
