import { ref } from 'vue'
import { storage } from '@/platform/storage'
import { listOf } from '@/shell/api/answer'

/** The terms that a page has searched for on this phone, the oldest first. */
export function useHistory(key: 'shop_history' | 'shop_history2') {
  const terms = ref(listOf<string>(storage.get(key)))
  function keep(list: string[]) {
    terms.value = list
    storage.set(key, list)
  }
  return { terms, add: (term: string) => keep([...terms.value, term]), clear: () => keep([]) }
}
