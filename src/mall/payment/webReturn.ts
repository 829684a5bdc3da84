import { onMounted, ref } from 'vue'
import { tellAppOfReturn } from '@/platform/webBridge'
import { usePage } from '@/shell/page/page'
import { isSignedIn } from '@/shell/session/session'
import { pageAfterWeb } from './kinds'

/**
 * Ends a visit to the web: reports to the app that shows this page. Outside of the app a user who is signed in is led to
 * the result. Returns true when he has to go back to the app himself.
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
