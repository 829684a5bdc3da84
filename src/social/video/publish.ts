import { pickFiles, videoInfo, type PickedFile } from '@/platform/media'
import { storage } from '@/platform/storage'
import { notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'
import { personal } from '@/shell/store/personal'

/** A video on its way to being published. Whoever picks another one begins a new draft. */
export interface VideoDraft {
  file: PickedFile
  /** Its size, as `sizeOf` counts. */
  fileNum: string
  /** What goes to the store in its place when it is too large. */
  smaller?: PickedFile
  /** Where it lies in the store, once it does. */
  address?: string
}
/** What the publishing page works on. */
export const videoDraft = personal<VideoDraft | undefined>(() => undefined)

/** Forgets the video, what was written under it and what it was to show. */
export function endDraft() {
  videoDraft.value = undefined
  storage.remove('storeWord', 'storage_Data')
}

/** The size of a file by which it is decided whether it has to be made smaller: thousands of whole KB. */
export const sizeOf = ({ size }: Blob) => (Math.floor(size / 1024) / 1000).toFixed(1)

/** In seconds. People are told of 60. */
const LONGEST = 61

/** Has the person pick a video, from the album or the camera. Nothing when he doesn't, or when it is too long. */
export async function pickVideo(): Promise<VideoDraft | undefined> {
  const [file] = await pickFiles('video/*')
  if (!file) return
  // what can't be looked into here may be a video all the same
  const { duration } = await videoInfo(file).catch(() => ({ duration: 0 }))
  if (duration > LONGEST) return void notice('只能上传60秒以内的视频哦~')
  return { file, fileNum: sizeOf(file.blob) }
}

/** Has him pick a video, and leads on to where it is published. */
export async function chooseVideoImage({ navigateTo }: Pick<Page, 'navigateTo'>) {
  const picked = await pickVideo()
  if (!picked) return
  endDraft()
  videoDraft.value = picked
  await navigateTo('communityPage/mine/store/myStore/uploadingVideo')
}
