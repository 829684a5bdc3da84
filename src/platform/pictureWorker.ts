import { type Sides, sizeWithin } from './picture'

/** A web view that doesn't know the word for it may not turn the picture upright, and refuses. */
async function decode(picture: Blob, most: Sides) {
  const whole = await createImageBitmap(picture, { imageOrientation: 'from-image' })
  const { width: resizeWidth, height: resizeHeight } = sizeWithin(whole, most)
  const small = await createImageBitmap(whole, { resizeWidth, resizeHeight, resizeQuality: 'medium' })
  whole.close()
  return small
}

/** Nothing comes back when the web view can't. */
addEventListener('message', async ({ data, ports: [answer] }: MessageEvent<Parameters<typeof decode>>) => {
  const picture = await decode(...data).catch(() => undefined)
  answer.postMessage(picture, picture ? [picture] : [])
})
