import { computed, onScopeDispose, ref } from 'vue'
import { notice } from '../page/dialogs'
import { $request } from '../api/request'

/**
 * The button that sends a code by text message, and its count-down. `typeKey` is the name by which
 * the call gives its purpose, `again` what the button says after the first code.
 */
export function useSmsCode(type: number, { seconds = 180, typeKey = 'codeType', again = '重新获取' } = {}) {
  const until = ref(0)
  const now = ref(0)
  const wasSent = ref(false)
  const isAsking = ref(false)
  const left = computed(() => Math.max(0, Math.ceil((until.value - now.value) / 1000)))
  const text = computed(() => (left.value ? `${left.value}s` : wasSent.value ? again : '获取验证码'))
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)
  onScopeDispose(stop)
  function count() {
    now.value = Date.now()
    if (!left.value) stop()
  }

  async function send(phone: string) {
    if (left.value || isAsking.value) return
    isAsking.value = true
    try {
      const { ErrorCode, Msg } = await $request({
        url: 'Login/GetPhoneCode',
        method: 'POST',
        data: { phone, [typeKey]: type },
      })
      if (ErrorCode !== 200) return notice(Msg)
      now.value = Date.now()
      until.value = now.value + seconds * 1000
      wasSent.value = true
      stop()
      timer = setInterval(count, 250)
    } finally {
      isAsking.value = false
    }
  }
  function reset() {
    until.value = 0
    wasSent.value = false
  }
  return { text, isReady: computed(() => !left.value), send, reset }
}
