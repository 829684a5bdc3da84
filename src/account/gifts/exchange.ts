import { ref } from 'vue'
import { usePage } from '@/shell/page/page'
import { useHolder } from '../points/holder'

/** The user's points, and how a page exchanges them for gifts. */
export function useExchange() {
  const { confirmDialog, loadAgain } = usePage()
  const holder = useHolder()
  /** Whether the page tells that the exchange was carried out. */
  const isExchanged = ref(false)

  /** Asks the user first. Returns whether he has got the gift. */
  async function exchange(points: number, send: () => Promise<unknown>) {
    if (!(await confirmDialog({ title: '提示', content: '您确定要兑换吗' }))) return false
    // points may be gone without a response, or on another phone: the server knows the balance
    await send().finally(() => void loadAgain())
    if (holder.value) holder.value.UserIntegral -= points
    isExchanged.value = true
    return true
  }
  return { holder, isExchanged, exchange }
}
