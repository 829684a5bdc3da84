import { ref } from 'vue'
import { during } from './dialogs'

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
  return Object.defineProperty(run, 'busy', { get: () => busy.value }) as typeof run & { readonly busy: boolean }
}

/** The same for a command that sends what is on the screen. The user can leave meanwhile, but not change it. */
export const useSubmit = <Args extends unknown[]>(command: (...args: Args) => Promise<unknown>) =>
  useAction((...args: Args) => {
    // closes the keyboard
    ;(document.activeElement as HTMLElement | null)?.blur()
    return during('', () => command(...args))
  })
