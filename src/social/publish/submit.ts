import { compressVideo } from '@/platform/media'
import { call, found } from '@/shell/api/call'
import { upload } from '@/shell/api/upload'
import { $imgurl } from '@/shell/settings'
import { FOLDER } from '../posts/draft'
import type { VideoDraft } from '../video/publish'

/** Uploads the video, unless that is done, and resolves with its address. */
export async function storeVideo(draft: VideoDraft) {
  if (draft.address) return draft.address
  draft.sent ??= await compressVideo(draft.file).catch(() => undefined)
  const [key] = await upload(FOLDER, [found(draft.sent, '视频出错，请重新上传视频！')])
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
