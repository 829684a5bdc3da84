/** Decodes a picture in the size that is wanted. Nothing comes back when the web view can't. */
addEventListener(
  'message',
  async ({ data: [blob, size], ports: [answer] }: MessageEvent<[Blob, ImageBitmapOptions]>) => {
    const picture = await createImageBitmap(blob, size).catch(() => undefined)
    answer.postMessage(picture, picture ? [picture] : [])
  },
)
