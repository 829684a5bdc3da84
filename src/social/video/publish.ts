import { pickFiles, videoInfo, type NamedFile, type PickedFile } from '@/platform/media'
import { storage } from '@/platform/storage'
import { notice } from '@/shell/page/dialogs'
import type { QueryInput } from '@/shell/page/navigation'
import type { Page } from '@/shell/page/page'
import { personal } from '@/shell/store/personal'
import type { ShownGoods } from './shortVideo'

/** A video that is being published. Picking another one starts a new draft. */
export interface VideoDraft {
  file: PickedFile
  /** What is uploaded: a compressed file, when the original is too large. */
  sent?: NamedFile
  /** The address of the uploaded file, once there is one. */
  address?: string
}
/** The draft of the publishing page. */
export const videoDraft = personal<VideoDraft | undefined>(() => undefined)

/** Discards the video, its text and its linked goods. */
export function endDraft() {
  videoDraft.value = undefined
  storage.remove('storeWord', 'storage_Data')
}

/** In seconds. The message to the user says 60. */
const LONGEST = 61

/** Lets the user pick a video. Undefined when he cancels, or when it is too long. */
export async function pickVideo(): Promise<VideoDraft | undefined> {
  const [file] = await pickFiles('video/*')
  if (!file) return
  if ((await videoInfo(file)).duration > LONGEST) return void notice('只能上传60秒以内的视频哦~')
  return { file }
}

interface UnsentVideo {
  draft: VideoDraft
  words: string
  goods: ShownGoods[]
  /** The linked shop or set meal, as the page has it in its query. */
  query: QueryInput
}
/** See `usePublishing`. */
export const unsentVideos = personal<UnsentVideo[]>(() => [])

/** Opens the publishing page with a video that waits there, or with one that the user picks. */
export async function chooseVideoImage({ navigateTo }: Pick<Page, 'navigateTo'>) {
  const unsent = unsentVideos.value.pop()
  const draft = unsent?.draft ?? (await pickVideo())
  if (!draft) return
  endDraft()
  videoDraft.value = draft
  if (unsent) {
    storage.set('storeWord', unsent.words)
    storage.set('storage_Data', unsent.goods)
  }
  await navigateTo('communityPage/mine/store/myStore/uploadingVideo', unsent?.query)
}
