import type { ShallowRef } from 'vue'
import type { List } from '@/shell/api/doubts'
import { Failed, Handled, Lost } from '@/shell/api/errors'
import { once } from '@/shell/api/once'
import { chooseDialog, during } from '@/shell/page/dialogs'
import { usePage } from '@/shell/page/page'

/**
 * Publishes drafts, each once: uploads their files, then sends them. That goes on when the user leaves the page. If it
 * fails then, he is told, and the draft waits in `unsent`, a `personal` list, for his next visit.
 */
export function usePublishing<Draft>(list: List, unsent: ShallowRef<Draft[]>) {
  const { isOnTop, onClose } = usePage()
  let isClosed = false
  onClose(() => (isClosed = true))

  return async <Files>(draft: Draft, store: () => Promise<Files>, send: (files: Files) => Promise<unknown>) => {
    // somebody else who signs in meanwhile has another list
    const own = unsent.value
    const isOwn = () => unsent.value === own
    let files: Files
    async function prepare() {
      files = await store()
      if (!isOwn()) throw new Handled('the draft of an earlier user')
    }
    try {
      await during('发布中...', () => once(list.name, { list, prepare }, () => send(files)))
    } catch (error) {
      if (isOnTop() || !(error instanceof Handled)) throw error
      if (isClosed) own.push(draft)
      const content = `${error.message}\n内容已经保留，可以再次发布`
      // without a response it may have been published
      const title = `${list.name}${error instanceof Lost ? '可能' : ''}没有发布成功`
      if (isOwn() && error instanceof Failed) void chooseDialog({ title, content, choices: ['知道了'] })
      throw new Handled('told already')
    }
  }
}
