import { pickVideo as pick, type PickedVideo } from '@/platform/picker'
import { notice } from '../page/dialogs'

/** Lets the user pick a video of at most so many seconds. Undefined when he cancels, or when it is too long. */
export async function pickVideo(seconds: number): Promise<PickedVideo | undefined> {
  const video = await pick()
  if (!video || video.duration <= seconds + 1) return video
  notice(`只能上传${seconds}秒以内的视频哦~`)
}
