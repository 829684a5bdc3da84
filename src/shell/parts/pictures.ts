import { topPage } from '../page/navigation'
import { pictureUrl } from '../settings'

/** Shows pictures on the whole screen, from one of them on. The back key closes them. */
export async function previewPictures(pictures: string[], start = 0) {
  const page = topPage.value
  const [{ showImagePreview }] = await Promise.all([
    import('vant/es/image-preview'),
    import('vant/es/image-preview/style'),
  ])
  if (!page || page !== topPage.value) return
  const viewer = showImagePreview({
    images: pictures.map(pictureUrl),
    startPosition: start,
    closeOnPopstate: false,
    teleport: '#app',
    overlayStyle: { background: '#000' },
    onClose() {
      page.hooks.back.delete(close)
      page.hooks.hide.delete(close)
    },
  })
  function close() {
    viewer?.close()
    return true
  }
  page.hooks.back.add(close)
  page.hooks.hide.add(close)
}
