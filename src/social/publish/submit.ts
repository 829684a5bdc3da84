import { compressVideo } from '@/platform/media'
import { callOnce } from '@/shell/api/once'
import { objectKeys, uploadSigned } from '@/shell/api/upload'
import { notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'
import { $imgurl } from '@/shell/settings'
import { FOLDER } from '../posts/draft'
import type { VideoDraft } from '../video/publish'
import { askForVideos } from '../video/shortVideo'

/** What is larger, as `sizeOf` counts, is made smaller before it goes to the store. */
const LARGE = 35

/**
 * Brings the video to the store, unless it lies there already. Without an address the person has been told why, or has
 * gone on.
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

/** A short video as the server takes it. */
export interface NewVideo {
  /** Its address in the store. */
  videoUrl: string
  VideoMsg: string
  /** The ids of its goods, joined by commas. */
  ProductId: string
  /** 1 when it shows goods of the person's own store. */
  identity: 0 | 1
  /** The shop (type 1) or the set meal (type 2) that it shows. */
  associatedId: string
  associatedType?: string
}

/** Publishes a video that is in the store. With each try its address or its words may be others; its size stays. */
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
