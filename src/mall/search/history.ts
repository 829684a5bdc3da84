import { ref } from 'vue'
import { storage } from '@/platform/storage'
import { list, text } from '@/shell/api/record'
import { notice } from '@/shell/page/dialogs'
import { usePage } from '@/shell/page/page'
import { isPlainText } from '@/shell/text/checks'

type Key = 'historyList' | 'shop_history' | 'shop_history2' | 'shop_history_store1' | 'shop_history_store2'
const stored = (key: Key) => list(text)(storage.get(key))

/** The terms that were searched for on this phone, in the order in which a page keeps them. */
export function useHistory(key: Key) {
  const terms = ref<string[]>([])
  // the page above may have added some
  usePage().onShow(() => void (terms.value = stored(key)))
  return {
    terms,
    keep(changed: string[]) {
      terms.value = changed
      storage.set(key, changed)
    },
    clear() {
      terms.value = []
      storage.remove(key)
    },
  }
}

/** The search term in a typed text. Tells the user and returns undefined when it has characters that aren't allowed. */
export function searchTerm(typed: string) {
  const term = typed.trim()
  if (isPlainText(term)) return term
  notice('不能输入特殊字符或表情')
}

/** The same, and adds the term to the history. */
export function keptTerm(typed: string) {
  const term = searchTerm(typed)
  if (term) storage.set('historyList', [term, ...stored('historyList').filter(earlier => earlier !== term)])
  return term
}
