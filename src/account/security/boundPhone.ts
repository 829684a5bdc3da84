import { ref } from 'vue'
import type { useSmsCode } from '@/shell/login/smsCode'
import { askForUserPhone } from '@/shell/session/user'
import { personal } from '@/shell/store/personal'

/** That the old number is the user's, as he has shown by its code before he binds a new one. */
export const proofOfPhone = personal<{ phone: string; code: string } | undefined>(() => undefined)

/** The number that the account is bound to, '' until the server has told it. */
export function useBoundPhone() {
  const phone = ref('')
  const load = async () => (phone.value = await askForUserPhone())
  /** Sends a code there. Where the number got lost on its way it is asked for again. */
  async function askCode(code: ReturnType<typeof useSmsCode>) {
    if (!phone.value) await load()
    await code.send(phone.value)
  }
  return { phone, load, askCode }
}
