import { storage } from '@/platform/storage'
import { isPlainText } from '@/shell/text/checks'
import { notice } from '@/shell/page/dialogs'

const KEY = 'historyList'

/** The terms that were searched for on this phone, the newest first. */
export function searchHistory(): string[] {
  const stored = storage.get<string[]>(KEY)
  return Array.isArray(stored) ? stored : []
}
export const clearHistory = () => storage.remove(KEY)

/** The search term in a typed text. Tells the user and returns undefined when it has characters that aren't allowed. */
export function searchTerm(typed: string) {
  const term = typed.trim()
  if (isPlainText(term)) return term
  notice('不能输入特殊字符或表情')
}

/** The same, and adds the term to the history. */
export function keptTerm(typed: string) {
  const term = searchTerm(typed)
  if (term) storage.set(KEY, [term, ...searchHistory().filter(earlier => earlier !== term)])
  return term
}
