import { cutVideo } from '@/platform/media'
import { type PickedVideo, pickVideo as pick } from '@/platform/picker'
import { during, notice } from '../page/dialogs'

/**
 * Lets the user pick a video of at most so many seconds. No camera can be told when to stop, so a longer recording is cut;
 * a longer video from his album is refused. Undefined then, and after a cancel.
 */
export async function pickVideo(seconds: number): Promise<PickedVideo | undefined> {
  const video = await pick()
  if (!video || video.duration <= seconds + 1) return video
  const cut = video.isNew && (await during('正在处理...', () => cutVideo(video.file, seconds)).catch(() => undefined))
  notice(cut ? `已保留前${seconds}秒` : `只能上传${seconds}秒以内的视频哦~`)
  if (cut) return { ...video, file: { ...cut, path: URL.createObjectURL(cut.blob) } }
}
