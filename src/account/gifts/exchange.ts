import { ref } from 'vue'
import type { ApiResult } from '@/shell/api/request'
import { notice } from '@/shell/page/dialogs'
import { usePage } from '@/shell/page/page'
import { useHolder } from '../points/holder'

/** The user's points, and how a page exchanges them for gifts. */
export function useExchange() {
  const { confirmDialog, loadAgain } = usePage()
  const holder = useHolder()
  /** The gift has come, and the page says so. */
  const isExchanged = ref(false)

  /** Asks first. True once the gift is there. */
  async function exchange(points: number, send: () => Promise<ApiResult>) {
    if (!(await confirmDialog({ title: '提示', content: '您确定要兑换吗' }))) return false
    const { ErrorCode, Msg } = await send()
    if (ErrorCode !== 200) {
      notice(Msg)
      return false
    }
    if (holder.value) holder.value.UserIntegral -= points
    isExchanged.value = true
    // it may have been an earlier try that took the points: the server knows what is left
    void loadAgain()
    return true
  }
  return { holder, isExchanged, exchange }
}
