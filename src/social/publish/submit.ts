import { compressVideo } from '@/platform/media'
import { call } from '@/shell/api/call'
import { objectKeys, uploadSigned } from '@/shell/api/upload'
import { notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'
import { $imgurl } from '@/shell/settings'
import { FOLDER } from '../posts/draft'
import type { VideoDraft } from '../video/publish'

/** Videos above this `sizeOf` are compressed before the upload. */
const LARGE = 35

/**
 * Uploads the video, unless that is done, and returns its address. Undefined after a failure, which the user has been
 * told, or when he has left the page.
 */
export async function storeVideo({ isOnTop }: Pick<Page, 'isOnTop'>, draft: VideoDraft) {
  const tell = (text: string) => void (isOnTop() && notice(text))
  if (draft.address) return draft.address
  const file =
    Number(draft.fileNum) > LARGE
      ? (draft.smaller ??= await compressVideo(draft.file).catch(() => undefined))
      : draft.file
  if (!file) return tell('视频出错，请重新上传视频！')
  if (!isOnTop()) return
  const [key] = objectKeys(FOLDER, [file])
  if (!(await uploadSigned(key, file))) return tell('上传失败')
  return (draft.address = $imgurl + key)
}

/** The request for a new video. */
interface NewVideo {
  /** The address of the uploaded file. */
  videoUrl: string
  VideoMsg: string
  /** The ids of the linked goods, joined by commas. */
  ProductId: string
  /** 1 with linked goods. */
  identity: 0 | 1
  /** The linked shop (type 1) or set meal (type 2). */
  associatedId: string
  associatedType?: string
}

/** Publishes an uploaded video. */
export const publishVideo = (video: NewVideo) => call('Video/UpdateVideo', video, { showLoading: false })
