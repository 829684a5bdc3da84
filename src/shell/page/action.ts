import { ref } from 'vue'

/**
 * Wraps a command that orders, pays, submits or deletes. Further calls are ignored until it has finished or failed.
 * `busy` is for the button.
 */
export function useAction<Args extends unknown[]>(command: (...args: Args) => Promise<unknown>) {
  const busy = ref(false)
  async function run(...args: Args) {
    if (busy.value) return
    busy.value = true
    try {
      await command(...args)
    } finally {
      busy.value = false
    }
  }
  return Object.assign(run, { busy })
}
