import { computed, onScopeDispose, reactive, ref } from 'vue'
import { call } from '../api/call'
import { Lost } from '../api/errors'

interface Countdown {
  seconds?: number
  /** What the button says while the code is asked for, where it says anything. */
  asking?: string
  /** What it says with so many seconds left. */
  counting?: (left: number) => string
  /** What it says after the first code. */
  again?: string
}

/** The button that sends a code by text message, and its count-down. */
export function useCode(
  ask: (phone: string) => Promise<unknown>,
  { seconds = 180, asking = '', counting = left => `${left}s`, again = '重新获取' }: Countdown = {},
) {
  /** When the next code can be asked for, 0 before the first one. */
  const until = ref(0)
  const now = ref(0)
  const isAsking = ref(false)
  const left = computed(() => Math.max(0, Math.ceil((until.value - now.value) / 1000)))
  const text = computed(() => {
    if (isAsking.value && asking) return asking
    return left.value ? counting(left.value) : until.value ? again : '获取验证码'
  })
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
      await ask(phone)
      now.value = Date.now()
      until.value = now.value + seconds * 1000
      stop()
      timer = setInterval(count, 250)
    } finally {
      isAsking.value = false
    }
  }
  const reset = () => void (until.value = 0)
  /** `call(...).catch(code.orAgain)`: the server may have used up the code although its response got lost. */
  function orAgain(error: unknown): never {
    if (error instanceof Lost) reset()
    throw error
  }
  return reactive({ text, isReady: computed(() => !left.value), send, reset, orAgain })
}

/** The same for a code of the app API. `typeKey` is the name by which the call gives its purpose. */
export const useSmsCode = (
  type: number,
  { typeKey = 'codeType', ...countdown }: Countdown & { typeKey?: string } = {},
) => useCode(phone => call('Login/GetPhoneCode', { phone, [typeKey]: type }), countdown)
