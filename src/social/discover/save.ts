import { localCopy, saveToAlbum, saveVideoToAlbum } from '@/platform/media'
import { during, notice } from '@/shell/page/dialogs'
import { pictureUrl } from '@/shell/settings'

const nameOf = (address: string) =>
  address
    .replace(/[?#].*/, '')
    .split('/')
    .pop()!

/** Tells the user the result, and resolves whether it worked. */
const saved = (save: () => Promise<unknown>) =>
  during('保存中...', save).then(
    () => {
      notice('保存成功', 'success')
      return true
    },
    () => {
      notice('保存失败')
      return false
    },
  )

/** Saves pictures to the phone's album. All are downloaded first, so that a retry saves none twice. */
export const savePictures = (pictures: string[]) =>
  saved(async () => {
    const files = await Promise.all(pictures.map(picture => localCopy(pictureUrl(picture))))
    for (const [index, file] of files.entries()) await saveToAlbum(file, nameOf(pictures[index]))
  })

export const saveVideo = (video: string) => saved(() => saveVideoToAlbum(pictureUrl(video), nameOf(video)))
