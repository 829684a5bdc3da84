import { reactive } from 'vue'
import type { SharedPage } from '@/platform/share'
import { useAction } from '../page/action'
import type { QueryInput } from '../page/navigation'
import { ownShareLink } from './shareLink'

/** What a page needs to share itself, or another one, by a link that names the person: `ShareMenu` shows it. */
export function useSharing() {
  const sharing = reactive({
    isOpen: false,
    page: { link: '', title: '' } as SharedPage,
    open: useAction(async (path: string, query: QueryInput, about: Omit<SharedPage, 'link'>) => {
      sharing.page = { link: await ownShareLink(path, query), ...about }
      sharing.isOpen = true
    }),
  })
  return sharing
}
