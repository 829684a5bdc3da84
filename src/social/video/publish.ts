import type { NamedFile, PickedFile } from '@/platform/media'
import { storage } from '@/platform/storage'
import type { QueryInput } from '@/shell/page/navigation'
import type { Page } from '@/shell/page/page'
import { pickVideo } from '@/shell/parts/pickVideo'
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

export const pickDraft = (): Promise<VideoDraft | undefined> => pickVideo(60)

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
  const draft = unsent?.draft ?? (await pickDraft())
  if (!draft) return
  endDraft()
  videoDraft.value = draft
  if (unsent) {
    storage.set('storeWord', unsent.words)
    storage.set('storage_Data', unsent.goods)
  }
  await navigateTo('communityPage/mine/store/myStore/uploadingVideo', unsent?.query)
}
