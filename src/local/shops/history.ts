import { ref } from 'vue'
import { storage } from '@/platform/storage'
import { list, text } from '@/shell/api/record'

/** The terms that a page has searched for on this phone, the oldest first. */
export function useHistory(key: 'shop_history' | 'shop_history2') {
  const terms = ref(list(text)(storage.get(key)))
  function keep(changed: string[]) {
    terms.value = changed
    storage.set(key, changed)
  }
  return { terms, add: (term: string) => keep([...terms.value, term]), clear: () => keep([]) }
}
