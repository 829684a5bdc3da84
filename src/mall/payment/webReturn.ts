import { onMounted, ref } from 'vue'
import { tellAppOfReturn } from '@/platform/webBridge'
import { usePage } from '@/shell/page/page'
import { isSignedIn } from '@/shell/session/session'
import { pageAfterWeb } from './kinds'

/**
 * The end of a way over the web: a page of the web build, which tells the app around it. Where there is no app,
 * somebody who is signed in here is led on. All others go back to the app themselves, and the answer is true.
 */
export function useWebReturn() {
  const { query, redirectTo } = usePage()
  const isAlone = ref(false)
  onMounted(() => {
    if (tellAppOfReturn(query as Record<string, string>)) return
    const result = isSignedIn() && pageAfterWeb(query)
    if (result) void redirectTo(...result)
    else isAlone.value = true
  })
  return isAlone
}
