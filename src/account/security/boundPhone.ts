import { ref } from 'vue'
import { $request } from '@/shell/request'

/** The number that the account is bound to, '' until the server has told it. */
export function useBoundPhone() {
  const phone = ref('')
  async function load() {
    const { Data } = await $request({ url: 'User/GetUserPhone' })
    phone.value = Data?.UserPhone ?? ''
  }
  return { phone, load }
}
