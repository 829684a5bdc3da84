import { postFile, type PickedFile } from '@/platform/media'
import { during, notice } from '../page/dialogs'
import type { ApiResult } from '../api/request'
import { $url } from '../settings'

interface StoredPicture {
  /** Its key, which goes into the profile. */
  ImagePath: string
  /** The address to show it by. */
  ImageUrl: string
}

/** Stores a picture of the user. Resolves with nothing when that failed, which he was then told. */
export async function uploadAvatar(file: PickedFile): Promise<StoredPicture | void> {
  const url = `${$url}/api/ImageUpload/UploadImage?ImageTyep=1`
  const answer = await during('上传中...', () => postFile(url, 'files', file))
    .then(({ status, text }) => (status === 200 ? (JSON.parse(text) as ApiResult<StoredPicture[] | null>) : undefined))
    .catch(() => undefined)
  if (answer?.ErrorCode === 200 && answer.Data?.[0]) return answer.Data[0]
  notice(answer?.Msg || '图片上传失败')
}
