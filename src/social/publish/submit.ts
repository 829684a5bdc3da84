import { isLargeVideo, prepareUpload } from '@/platform/media'
import { mustHave, quietCall } from '@/shell/api/call'
import { $imgurl } from '@/shell/settings'
import { type PostVideo, storeVideo } from '../posts/draft'

/** Uploads the video, unless that is done, and resolves with its address. Refuses one that this phone can't compress. */
export async function storeDraft(video: PostVideo) {
  const file = mustHave(await prepareUpload(video.file).catch(() => undefined), '上传失败')
  mustHave(!isLargeVideo(file), '视频出错，请重新上传视频！')
  return $imgurl + (await storeVideo(video))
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
export const publishVideo = (video: NewVideo) => quietCall('Video/UpdateVideo', video)
