import { reactive } from 'vue'
import type { SharedPage } from '@/platform/share'
import { useAction } from '../page/action'
import type { QueryInput } from '../page/navigation'
import { askForUser, User } from '../session/user'
import { $dnsurl } from '../settings'
import { sharePath } from './sharePath'

/** What a page needs to share itself, or another one, by a link that names the person: `ShareMenu` shows it. */
export function useSharing() {
  const sharing = reactive({
    isOpen: false,
    page: { link: '', title: '' } as SharedPage,
    open: useAction(async (path: string, query: QueryInput, about: Omit<SharedPage, 'link'>) => {
      const user = await askForUser().then(User)
      sharing.page = { link: `${$dnsurl}/#/${sharePath(path, query, user?.UserPhone ?? '')}`, ...about }
      sharing.isOpen = true
    }),
  })
  return sharing
}
