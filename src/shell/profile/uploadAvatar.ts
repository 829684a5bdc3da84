import { type PickedFile, postFile } from '@/platform/media'
import { granted, mustHave } from '../api/call'
import { Refused } from '../api/errors'
import { list, record, text } from '../api/record'
import { during } from '../page/dialogs'
import { $url } from '../settings'

const StoredPicture = record({
  /** Its key, which goes into the profile. */
  ImagePath: text,
  /** The address to show it by. */
  ImageUrl: text,
})

/** Stores a picture of the user. */
export async function uploadAvatar(file: PickedFile) {
  const url = `${$url}/api/ImageUpload/UploadImage?ImageTyep=1`
  const answer: unknown = await during('上传中...', () => postFile(url, 'files', file))
    .then(({ status, text }) => status === 200 && granted(JSON.parse(text)))
    .catch(error => {
      if (error instanceof Refused) throw error
    })
  return mustHave(list(StoredPicture)(answer)[0], '图片上传失败')
}
