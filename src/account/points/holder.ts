import { ref } from 'vue'
import { newest } from '@/shell/api/newest'
import { number, type Read, record } from '@/shell/api/record'
import { usePage } from '@/shell/page/page'
import { askForUser, userFields } from '@/shell/session/user'

/** The user with the balance of his points. */
const Holder = record({ ...userFields, UserIntegral: number })
export type Holder = Read<typeof Holder>

/** Loaded whenever the page is shown; undefined until then. */
export function useHolder() {
  const holder = ref<Holder>()
  // a response from before he got or spent points is outdated
  const ask = newest(() => askForUser().then(Holder))
  usePage().onShow(async () => void (holder.value = (await ask()) ?? holder.value))
  return holder
}
