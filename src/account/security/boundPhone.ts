import { ref } from 'vue'
import type { useSmsCode } from '@/shell/login/smsCode'
import { askForUserPhone } from '@/shell/session/user'
import { personal } from '@/shell/store/personal'

/** The verified old number, which has to be sent with a new one. */
export const proofOfPhone = personal<{ phone: string; code: string } | undefined>(() => undefined)

/** The phone number of the account, '' until it is loaded. */
export function useBoundPhone() {
  const phone = ref('')
  const load = async () => (phone.value = await askForUserPhone())
  /** Sends a code to the number, which is loaded again if that has failed. */
  async function askCode(code: ReturnType<typeof useSmsCode>) {
    if (!phone.value) await load()
    await code.send(phone.value)
  }
  return { phone, load, askCode }
}
