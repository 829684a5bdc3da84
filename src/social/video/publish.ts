import { storage } from '@/platform/storage'
import type { QueryInput } from '@/shell/page/navigation'
import type { Page } from '@/shell/page/page'
import { pickVideo } from '@/shell/parts/pickVideo'
import { personal } from '@/shell/store/personal'
import type { PostVideo } from '../posts/draft'
import type { ShownGoods } from './shortVideo'

/** The video of the publishing page. Picking another one starts a new draft. */
export const videoDraft = personal<PostVideo | undefined>(() => undefined)

/** Discards the video, its text and its linked goods. */
export function endDraft() {
  videoDraft.value = undefined
  storage.remove('storeWord', 'storage_Data')
}

export const pickDraft = (): Promise<PostVideo | undefined> => pickVideo(60)

interface UnsentVideo {
  draft: PostVideo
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
