import { compressVideo } from '@/platform/media'
import { callOnce } from '@/shell/api/once'
import { objectKeys, uploadSigned } from '@/shell/api/upload'
import { notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'
import { $imgurl } from '@/shell/settings'
import { FOLDER } from '../posts/draft'
import type { VideoDraft } from '../video/publish'
import { askForVideos } from '../video/shortVideo'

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

/** Publishes an uploaded video. Its address and text may change between attempts, so its size identifies it. */
export function publishVideo(video: NewVideo, { file }: VideoDraft) {
  const words = video.VideoMsg.trim()
  return callOnce('Video/UpdateVideo', video, {
    intent: [file.blob.size],
    showLoading: false,
    async added(isNew) {
      const { List } = await askForVideos({ pageIndex: 1, pageSize: 10 }, { isLike: false })
      return List.find(
        ({ VideoId, VideoUrl, VideoMsg }) =>
          (VideoUrl === video.videoUrl || VideoMsg.trim() === words) && isNew(VideoId),
      )
    },
    name: ({ VideoMsg }) => VideoMsg || '没有文字的视频',
  })
}
